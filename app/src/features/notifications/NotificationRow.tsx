/*
 * Draws one notification with its icon, words, project and age, and the buttons that fit its
 * state. A press on the words goes up through onOpen, while archiving, restoring and deleting go
 * straight to the notification service. The row keeps no state of its own: it changes when its
 * parent passes a changed notification.
 */
import { Archive, ArchiveRestore, Trash2 } from 'lucide-react'
import { getRecords } from '@/core/records'
import { type AppNotification, notificationCenterService, routeForNotification } from '@/data/notifications'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { useNow } from '@/shared/hooks/ui/useNow'
import { classNames } from '@/shared/utils/classNames'
import { notificationIcon } from './notificationIcons'
import { shownWords } from './shownWords'

interface NotificationRowProps {
  notification: AppNotification
  /**
   * The route may be empty, so whoever receives it has to check before navigating.
   */
  onOpen: (notification: AppNotification, route: string) => void
}

/**
 * Deleting is offered only for an archived notification, next to putting it back; a current one
 * can only be archived. The route is worked out at the press and not while drawing, so it rests on
 * the projects known at that moment.
 */
export function NotificationRow({ notification, onOpen }: NotificationRowProps) {
  const speech = useTranslation()
  const { t } = speech
  const now = useNow()
  // An archived notification never looks unread, even if nobody read it. Without a project name
  // the small line holds the age alone, with no dot before it.
  const { id, type, projectName, createdAt, read, archived } = notification
  // Takes the whole translation object, not just t, which is why that object is kept under a name.
  const { title, message } = shownWords(notification, speech)
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Icon = notificationIcon(type)
  return (
    <li className={classNames('notification', !read && !archived && 'is-unread')}>
      <button
        type="button"
        onClick={() => onOpen(notification, routeForNotification(notification, getRecords(projects)))}
      >
        <Icon size={18} strokeWidth={1.75} aria-hidden="true" />
        <span className="words">
          <span className="head">{title}</span>
          <span>{message}</span>
          <small className="muted">
            {[projectName, ageText(t, createdAt, now)].filter(Boolean).join(' · ')}
          </small>
        </span>
      </button>
      {archived ? (
        <>
          <IconButton
            icon={ArchiveRestore}
            label={t('notifications.restore', 'Put back')}
            onClick={() => void notificationCenterService.unarchiveNotification(id)}
          />
          <IconButton
            icon={Trash2}
            label={t('notifications.delete', 'Delete')}
            onClick={() => void notificationCenterService.deleteNotification(id)}
          />
        </>
      ) : (
        <IconButton
          icon={Archive}
          label={t('notifications.archive', 'Archive')}
          onClick={() => void notificationCenterService.archiveNotification(id)}
        />
      )}
    </li>
  )
}
