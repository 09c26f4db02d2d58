import { setPreferences, usePreference } from '@/core/state'
import type { NotificationPreferences } from '@/data/records/preference-sections/notifications'
import { useTranslation } from '@/i18n'
import { Select, ToggleSwitch } from '@/shared/components'
import { NotificationHint } from '@/shared/components/NotificationHint'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { usePushMessages } from '@/shared/hooks/device/usePushMessages'
import { NewsKinds } from './NewsKinds'

const seconds = [4, 8, 15, 30]

/** What a person hears of, on all devices. */
export default function NotificationSettings() {
  const { t } = useTranslation()
  const settings = usePreference<NotificationPreferences>('notifications', {})
  const { sound = true, duration = 4000 } = settings
  const push = usePushMessages()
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
          'What you switch off at the bell still stands in the list, but does not count as unread. Mails about your account always come.',
        )}
      >
        <NewsKinds settings={settings} set={set} />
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
