/*
 * Shows the notifications in a drawer, split into what is unread and what was read, or as one list
 * for the archive. The view and the limit decide what the hook reads; the tab only filters what
 * has been read. Each section is then grouped by itself, so a read and an unread notification
 * never share a line. Rows and groups hand a press back to one function here, which marks, closes
 * and navigates.
 */
import { CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { getRecord } from '@/core/records'
import {
  type AppNotification,
  groupSimilarNotifications,
  isInTab,
  type NewsTab,
  newsTabs,
  notificationCenterService,
} from '@/data/notifications'
import { sharedProjects } from '@/data/records/sharedProjects'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Drawer, EmptyState, Segmented } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { openChat } from '@/shared/services/chatState'
import { eventBus } from '@/shared/services/eventBus'
import { NotificationGroupRow } from './NotificationGroupRow'
import { NotificationRow } from './NotificationRow'
import { useNotifications } from './useNotifications'
import './NotificationPanel.css'

/**
 * Both the first portion of the archive and the step of each "Show more": 100, then 200, then 300.
 */
const archivedAtOnce = 100

/**
 * The object is looked up by the tab's own type, so a new tab without a label here does not
 * compile. The words are fetched at each call and so follow the language.
 */
const tabName = (t: Translate, tab: NewsTab): string =>
  ({
    all: t('notifications.tabs.all', 'All'),
    mentions: t('notifications.tabs.mentions', 'Mentions'),
    activity: t('notifications.tabs.activity', 'Activity'),
    gear: t('notifications.tabs.gear', 'Gear'),
    invites: t('notifications.tabs.invites', 'Invites'),
  })[tab]

interface NotificationPanelProps {
  /**
   * Also called when a notification leads somewhere, before onGo.
   */
  onClose: () => void
  /**
   * Gets a route that is not empty; a notification without one never comes this far.
   */
  onGo: (route: string) => void
}

/** What waits for a person comes first; what was read stays until somebody archives it. */
export function NotificationPanel({ onClose, onGo }: NotificationPanelProps) {
  const { t } = useTranslation()
  // Changing the tab reads nothing again, because the hook below does not depend on it.
  const [tab, setTab] = useState<NewsTab>('all')
  const [view, setView] = useState<'active' | 'archived'>('active')
  // Narrow screens get the drawer from the bottom, others from the left.
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Matters to the archive alone; current notifications are read without a limit. With 130
  // archived and a limit of 100 the button for more appears, and one press raises the limit to
  // 200, which hides it.
  const [limit, setLimit] = useState(archivedAtOnce)
  // Null while the first reading runs, "failed" if it went wrong, otherwise the notifications and
  // their total.
  const found = useNotifications(view, limit)
  // Tells an empty list from one that is not known yet. Without it, the text for an empty list
  // would show while loading, or next to the alert after a failure.
  const isKnown = found !== null && found !== 'failed'
  // Rows are everything read, before the filter by tab. No rows brings the large empty state; rows
  // of which none pass the filter bring only the short line about this kind.
  const rows = isKnown ? found.notifications : []
  // Right after a change of view the notifications of the other one may still be here.
  const shown = rows.filter(({ archived, type }) => archived === (view === 'archived') && isInTab(type, tab))
  // Taken from the filtered rows, so it counts only what the chosen tab shows.
  const unread = shown.filter(({ read }) => !read)
  // The archive is one section without a name, which therefore gets neither a heading nor a label.
  // Otherwise five notifications with two unread make sections of two and three; a section without
  // members is not drawn.
  const groups =
    view === 'archived'
      ? [{ name: '', members: shown }]
      : [
          { name: t('notifications.waiting', 'Waiting for you'), members: unread },
          { name: t('notifications.earlier', 'Earlier'), members: shown.filter(({ read }) => read) },
        ]

  // Runs for a press on a single row, inside or outside a group. The row works out the route and
  // passes it along, so this function decides only what follows from it.
  const open = ({ id, read, type, projectId, metadata }: AppNotification, route: string) => {
    // Not waited for: going to the route should not hang on the write.
    if (!read) void notificationCenterService.markAsRead(id)
    // Without a route the press only marks the notification as read, and the drawer stays open.
    if (!route) return
    // Closes before navigating; the chat and the questions about a conflict come after the
    // navigation.
    onClose()
    onGo(route)
    // What somebody wrote stands in the chat, not in the project.
    if ((type === 'chat' || type === 'mention') && projectId && getRecord(sharedProjects, projectId))
      openChat(projectId)
    // Only a conflict has questions to answer; other sync notifications end with the navigation.
    if (type === 'sync' && metadata.changeType === 'conflict')
      eventBus.publish('sync:questions-open', { entityId: projectId })
  }
  return (
    <Drawer
      isOpen
      side={isPhone ? 'bottom' : 'left'}
      width={400}
      title={t('notifications.title', 'Notifications')}
      onClose={onClose}
    >
      <div className="line notification-tools">
        <Segmented
          label={t('notifications.show', 'Show')}
          value={view}
          onChange={setView}
          segments={[
            { value: 'active', label: t('notifications.current', 'Current') },
            { value: 'archived', label: t('notifications.archived', 'Archived') },
          ]}
        />
        <span className="grow" />
        {view === 'active' && unread.length > 0 && (
          <Button
            icon={CheckCheck}
            variant="quiet"
            onClick={() => void notificationCenterService.markAllAsRead()}
          >
            {t('notifications.markAll', 'Mark all read')}
          </Button>
        )}
      </div>
      <Segmented
        label={t('notifications.tabs.label', 'Kind')}
        className="notification-tabs"
        pills
        value={tab}
        onChange={setTab}
        segments={newsTabs.map((value) => ({ value, label: tabName(t, value) }))}
      />
      {found === 'failed' && (
        <p role="alert">
          {t('notifications.failed', 'Your notifications can’t be read on this device now. Reload the page.')}
        </p>
      )}
      {isKnown && rows.length > 0 && !shown.length && (
        <p className="muted notification-none">{t('notifications.tabs.none', 'Nothing of this kind')}</p>
      )}
      {isKnown && !rows.length && (
        <EmptyState
          illustration="list"
          title={
            view === 'archived'
              ? t('notifications.noneArchived', 'Nothing archived')
              : t('notifications.none', 'Nothing waits for you')
          }
          description={
            view === 'archived'
              ? t('notifications.noneArchivedText', 'Archived notifications stay here for 90 days.')
              : t(
                  'notifications.noneText',
                  'Gear that never came back, and whatever else needs you, appears here.',
                )
          }
        />
      )}
      {groups.map(
        ({ name, members }) =>
          members.length > 0 && (
            <section key={name} className="notifications" aria-label={name || undefined}>
              {name && <h3>{name}</h3>}
              <ul>
                {groupSimilarNotifications(members).map((entry) =>
                  'isGroupParent' in entry ? (
                    <NotificationGroupRow
                      // By the oldest: it stays open when the newest one goes, or another arrives.
                      key={entry.groupChildren.at(-1)}
                      group={entry}
                      members={members.filter(({ id }) => entry.groupChildren.includes(id))}
                      onOpen={open}
                    />
                  ) : (
                    <NotificationRow key={entry.id} notification={entry} onOpen={open} />
                  ),
                )}
              </ul>
            </section>
          ),
      )}
      {isKnown && view === 'archived' && found.total > limit && (
        <Button variant="quiet" onClick={() => setLimit(limit + archivedAtOnce)}>
          {t('notifications.more', 'Show more')}
        </Button>
      )}
    </Drawer>
  )
}
