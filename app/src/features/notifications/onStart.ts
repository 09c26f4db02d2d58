/** The bell counts what is unread from the start. */
export default async function countNotifications(): Promise<void> {
  const { followNotifications } = await import('@/data/notifications')
  followNotifications()
}
