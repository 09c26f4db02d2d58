import { setPreferences, usePreference } from '@/core/state'
import { useCurrentUid } from '@/data/auth'
import { type NotificationCategory, notificationCategories } from '@/data/notifications'
import type { NotificationPreferences } from '@/data/records/preference-sections/notifications'
import { type Translate, useTranslation } from '@/i18n'
import { Select, ToggleSwitch } from '@/shared/components'
import { NotificationHint } from '@/shared/components/NotificationHint'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { usePushMessages } from '@/shared/hooks/device/usePushMessages'
import { NewsByMailRow } from './NewsByMailRow'

const seconds = [4, 8, 15, 30]

const describe = (category: NotificationCategory, t: Translate): [name: string, text: string] =>
  ({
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
      t('notifications.categories.projectsText', 'Shoot days, when to leave, invitations and messages'),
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

/** What a person hears of, on all devices. */
export default function NotificationSettings() {
  const { t } = useTranslation()
  const settings = usePreference<NotificationPreferences>('notifications', {})
  const { muted = [], sound = true, duration = 4000 } = settings
  const push = usePushMessages()
  const uid = useCurrentUid()
  const set = (fields: NotificationPreferences) =>
    setPreferences((preferences) => ({
      ...preferences,
      notifications: { ...preferences.notifications, ...fields },
    }))
  return (
    <>
      <SettingsCard
        title={t('notifications.settings.about', 'What you are told about')}
        text={t(
          'notifications.settings.aboutText',
          'What you switch off still stands in the list, but does not ring or count as unread.',
        )}
      >
        {notificationCategories.map((category) => {
          const [name, text] = describe(category, t)
          const isOn = !muted.includes(category)
          return (
            <div key={category} className="settings-row">
              <ToggleSwitch
                aria-label={name}
                label={
                  <>
                    {name}
                    <small className="muted">{text}</small>
                  </>
                }
                checked={isOn}
                onChange={() =>
                  set({ muted: isOn ? [...muted, category] : muted.filter((other) => other !== category) })
                }
              />
            </div>
          )
        })}
      </SettingsCard>
      <SettingsCard title={t('notifications.settings.how', 'How you are told')}>
        <div className="settings-row">
          <ToggleSwitch
            label={t('notifications.settings.sound', 'Reminders make a sound')}
            checked={sound}
            onChange={() => set({ sound: !sound })}
          />
        </div>
        {(push.state === 'on' || push.state === 'off') && (
          <div className="settings-row">
            <ToggleSwitch
              label={t('notifications.push.closed', 'Tell this device while Kelvora is closed')}
              checked={push.state === 'on'}
              disabled={push.isChanging}
              onChange={push.change}
            />
          </div>
        )}
        {uid && <NewsByMailRow uid={uid} />}
        <SettingsRow title={t('notifications.settings.duration', 'Messages in the corner stay')}>
          <Select
            aria-label={t('notifications.settings.duration', 'Messages in the corner stay')}
            value={duration}
            onChange={(next) => set({ duration: next })}
            options={seconds.map((count) => ({
              value: count * 1000,
              label: t('settings.preferences.editor.seconds', '{count} seconds', { count }),
            }))}
          />
        </SettingsRow>
        <NotificationHint />
      </SettingsCard>
    </>
  )
}
