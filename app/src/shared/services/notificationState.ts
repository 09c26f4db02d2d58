import { createStore } from 'zustand/vanilla'

/** What the frame of every page knows of notifications: the rest loads with the first one, or when they are opened. */
export const notificationState = createStore<{ isOpen: boolean; unread: number }>(() => ({
  isOpen: false,
  unread: 0,
}))

export const openNotifications = (): void => notificationState.setState({ isOpen: true })
export const closeNotifications = (): void => notificationState.setState({ isOpen: false })
