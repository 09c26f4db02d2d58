/*
 * Each minute takes the due reminders from the database, sends each to its person's devices and
 * reports the outcome back. Reminders are handled side by side, and one that fails is logged
 * without stopping the others.
 */
import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'
import { type PushSubscriptionRow, readPushKeys, sendToDevices } from '../src/functions/pushMessage'

export const admits: Admits = 'service'
export const everyMinutes = 1

interface Reminder {
  user_id: string
  tag: string
  title: string
  body: string
  route: string
  is_silent: boolean
  rings_at: string
  until: string
  subscriptions: PushSubscriptionRow[]
}

/** Sends due reminders to the devices of those who planned them. A page that is open rings by itself. */
const ringReminders: EdgeFunction = async (_request, { asService, setting }) => {
  const { data, error } = await asService.rpc('take_reminders')
  if (error) return refuseLike(error)
  const keys = readPushKeys(setting)

  async function ring({ user_id, tag, subscriptions, ...reminder }: Reminder) {
    const { title, body, route, is_silent: isSilent, rings_at: rang_at, until } = reminder
    const message = { title, body, tag, route, isReminder: true, isSilent }
    // How long the push stays worth delivering, in seconds: an `until` ten minutes ahead gives
    // 600, and one that is near or past still gives 60.
    const secondsOfUse = Math.max(60, Math.round((Date.parse(until) - Date.now()) / 1000))
    const outcome = await sendToDevices(subscriptions, () => message, keys, secondsOfUse)
    // Comes after sending, because it records the outcome. Throwing here makes a reminder that
    // could not be settled count as failed, not as rung.
    await asService
      .rpc('settle_reminder', { person: user_id, reminder: tag, rang_at, ...outcome })
      .throwOnError()
  }

  const results = await Promise.allSettled((data as Reminder[]).map(ring))
  for (const result of results) {
    if (result.status === 'rejected') console.error('A reminder waits:', result.reason)
  }
  return Response.json({ rung: results.filter(({ status }) => status === 'fulfilled').length })
}
export default ringReminders
