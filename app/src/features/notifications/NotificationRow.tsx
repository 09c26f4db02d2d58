import { Archive, ArchiveRestore, Bell, type LucideIcon, PackageX, Trash2 } from 'lucide-react'
import { type AppNotification, notificationCenterService, routeForNotification } from '@/data/notifications'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { useNow } from '@/shared/hooks/ui/useNow'
import { classNames } from '@/shared/utils/classNames'

const icons: Readonly<Record<string, LucideIcon>> = { missing_item_overdue: PackageX }

interface NotificationRowProps {
  notification: AppNotification
  onOpen: (notification: AppNotification, route: string) => void
}

export function NotificationRow({ notification, onOpen }: NotificationRowProps) {
  const { t } = useTranslation()
  const now = useNow()
  const { id, type, title, message, projectName, createdAt, read, archived } = notification
  const Icon = icons[type] ?? Bell
  return (
    <li className={classNames('notification', !read && !archived && 'is-unread')}>
      <button type="button" onClick={() => onOpen(notification, routeForNotification(notification))}>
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
