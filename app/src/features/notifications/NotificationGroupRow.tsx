/*
 * Draws one line for several similar notifications and, once pressed, a full row for each below
 * it. The line takes its words and project from the first member, but its age and unread mark from
 * the group entry. Opening a single notification is left to the rows, which get the same onOpen;
 * pressing the line itself only folds and unfolds.
 */
import { Archive, ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { type AppNotification, notificationCenterService } from '@/data/notifications'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { useNow } from '@/shared/hooks/ui/useNow'
import { classNames } from '@/shared/utils/classNames'
import { NotificationRow } from './NotificationRow'
import { shownWords } from './shownWords'

interface NotificationGroupRowProps {
  /**
   * The entry that stands for all of them; its own id is not used here.
   */
  group: AppNotification
  /**
   * The real notifications behind the entry, which are counted, listed and archived.
   */
  members: readonly AppNotification[]
  onOpen: (notification: AppNotification, route: string) => void
}

/** Several of one kind take one line until somebody wants to see each. */
export function NotificationGroupRow({ group, members, onOpen }: NotificationGroupRowProps) {
  const speech = useTranslation()
  const { t } = speech
  const now = useNow()
  // Lives as long as the row keeps its key in the list, so a changed key folds the group again.
  const [isOpen, setIsOpen] = useState(false)
  const Icon = isOpen ? ChevronDown : ChevronRight
  // With no members this is undefined, which is why the uses below check for it.
  const [first] = members
  return (
    <>
      <li className={classNames('notification', !group.read && 'is-unread')}>
        <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          <Icon size={18} strokeWidth={1.75} aria-hidden="true" />
          <span className="words">
            <span className="head">
              {t('notifications.similar', '{count} similar notifications', { count: members.length })}
            </span>
            <span>{first && shownWords(first, speech).title}</span>
            <small className="muted">
              {[first?.projectName, ageText(t, group.createdAt, now)].filter(Boolean).join(' · ')}
            </small>
          </span>
        </button>
        {members.some(({ archived }) => !archived) && (
          <IconButton
            icon={Archive}
            label={t('notifications.archiveGroup', 'Archive together')}
            onClick={() => {
              // Archives one by one without waiting, so a failure of one does not keep the others
              // from being asked for. The button shows while at least one member is not archived
              // yet.
              for (const { id } of members) void notificationCenterService.archiveNotification(id)
            }}
          />
        )}
      </li>
      {isOpen &&
        members.map((notification) => (
          <NotificationRow key={notification.id} notification={notification} onOpen={onOpen} />
        ))}
    </>
  )
}
