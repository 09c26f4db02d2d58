/*
 * Draws the bell with its count and opens the notifications. Both the number and the open state
 * come from one store, so bells in different places agree.
 */
import { Bell } from 'lucide-react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { notificationState, openNotifications } from '@/shared/services/notificationState'
import './NotificationBell.css'

interface NotificationBellProps {
  className?: string
  iconSize: number
  /** Shows the icon without its word. */
  isRail?: boolean
  onClick?: () => void
}

/** Opens what waits for a person, and counts what they have not read. */
export function NotificationBell({ className, iconSize, isRail = false, onClick }: NotificationBellProps) {
  const { t, tPlural } = useTranslation()
  // Taken without a selector, so any change in this store renders the bell anew.
  const { unread, isOpen } = useStore(notificationState)
  const title = t('notifications.title', 'Notifications')
  // Read out in place of the content, with the full number: 150 unread show as `99+` and are read
  // as 150. With none unread the plain title is enough.
  const label = unread
    ? tPlural('notifications.unread', unread, {
        one: 'Notifications, {count} unread',
        other: 'Notifications, {count} unread',
      })
    : title
  return (
    <button
      type="button"
      className={className}
      aria-label={label}
      aria-expanded={isOpen}
      title={isRail ? label : undefined}
      onClick={() => {
        // The caller's handler comes first, so the sheet is told to close before the notifications
        // open.
        onClick?.()
        openNotifications()
      }}
    >
      <Bell size={iconSize} strokeWidth={1.75} />
      {!isRail && <span>{title}</span>}
      {unread > 0 && <b className="bell-count">{unread > 99 ? '99+' : unread}</b>}
    </button>
  )
}
