import {
  mutedIn,
  type NewsChannel,
  type NotificationCategory,
  notificationCategories,
  withMuted,
} from '@/data/notifications'
import type { NewsMailKind } from '@/data/notifications/newsByMail'
import type { NotificationPreferences } from '@/data/records/preference-sections/notifications'
import { type Translate, useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useNewsByMail } from './useNewsByMail'
import './NewsKinds.css'

const describe = (category: NotificationCategory, t: Translate): [name: string, text: string] =>
  ({
    comments: [
      t('notifications.categories.comments', 'Messages'),
      t('notifications.categories.commentsText', 'The chat, comments, and whoever mentions you'),
    ],
    invites: [
      t('notifications.categories.invites', 'Invitations'),
      t('notifications.categories.invitesText', 'To projects of others'),
    ],
    gear: [
      t('notifications.categories.gear', 'Gear'),
      t(
        'notifications.categories.gearText',
        'Pickups, returns, maintenance, insurance, what never came back',
      ),
    ],
    crew: [
      t('notifications.categories.crew', 'Crew'),
      t('notifications.categories.crewText', 'Timesheets, contracts and connections'),
    ],
    projects: [
      t('notifications.categories.projects', 'Projects'),
      t('notifications.categories.projectsText', 'Shoot days, when to leave, change requests'),
    ],
    business: [
      t('notifications.categories.business', 'Business'),
      t('notifications.categories.businessText', 'Invoices, quotes and dunning'),
    ],
    system: [
      t('notifications.categories.system', 'Kelvora itself'),
      t('notifications.categories.systemText', 'Sync, backups and imports'),
    ],
  })[category] as [string, string]

/** The kinds of news that come by mail, too. */
const mailKinds: Partial<Record<NotificationCategory, NewsMailKind>> = {
  comments: 'comments',
  invites: 'invites',
  projects: 'days',
  business: 'quotes',
}

interface NewsKindsProps {
  settings: NotificationPreferences
  set: (fields: NotificationPreferences) => void
}

/** What somebody is told about, and where. */
export function NewsKinds({ settings, set }: NewsKindsProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const mails = useNewsByMail()
  const channels: readonly [NewsChannel, string][] = [
    ['bell', t('notifications.channels.bell', 'Bell')],
    ['device', t('notifications.channels.device', 'Device')],
  ]
  const mail = t('notifications.channels.mail', 'Email')
  return (
    <div className="news-kinds">
      <div className="settings-row muted" aria-hidden="true">
        <span />
        {channels.map(([channel, label]) => (
          <small key={channel}>{label}</small>
        ))}
        <small>{mails.hasAccount && mail}</small>
      </div>
      {notificationCategories.map((category) => {
        const [name, text] = describe(category, t)
        const kind = mailKinds[category]
        return (
          <div key={category} className="settings-row">
            <span>
              {name}
              <small className="muted">{text}</small>
            </span>
            {channels.map(([channel, label]) => {
              const isOn = !mutedIn(settings, channel).includes(category)
              return (
                <ToggleSwitch
                  key={channel}
                  aria-label={`${name}: ${label}`}
                  checked={isOn}
                  onChange={() => set(withMuted(settings, channel, category, isOn))}
                />
              )
            })}
            {kind && mails.hasAccount ? (
              <ToggleSwitch
                aria-label={`${name}: ${mail}`}
                checked={mails.isOn(kind)}
                disabled={!mails.isKnown || Boolean(offline)}
                onChange={() => mails.change(kind, !mails.isOn(kind))}
              />
            ) : (
              <span />
            )}
          </div>
        )
      })}
    </div>
  )
}
