/*
 * Lets somebody choose how long every automatic backup is kept, and offers the backups themselves
 * below. The choice is read from and written to the UI context in hours, while the labels count in
 * days. The backups component is a chunk of its own, so its code is requested only when it is
 * first rendered, not with this card.
 */
import { useTranslation } from '@/i18n'
import { Select, Skeleton } from '@/shared/components'
import { OnDemand } from '@/shared/components/OnDemand'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useUiContext } from '@/shared/contexts/appContexts'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const DeviceBackups = lazyWithRetry(() => import('@/shared/components/DeviceBackups'), {
  componentName: 'DeviceBackups',
})

/**
 * Days, multiplied by 24 for the stored value: 7 becomes 168 hours. The select matches on hours,
 * so a stored number outside 24, 72, 168, 336 and 720 has no option here.
 */
const days = [1, 3, 7, 14, 30]

export function DeviceBackupsCard() {
  const { t, tPlural } = useTranslation()
  const { autoBackupRetentionHours, setAutoBackupRetentionHours } = useUiContext()
  const title = t('settings.deviceBackups.title', 'Automatic backups')
  const label = t('settings.deviceBackups.keep', 'Keep every backup for')
  return (
    <SettingsCard
      id="device-backups"
      title={title}
      text={t(
        'settings.deviceBackups.text',
        'Kelvora backs up by itself on this device, to undo a mistake or an import.',
      )}
    >
      <SettingsRow
        title={label}
        description={t('settings.deviceBackups.after', 'After that one a day stays, for 90 days.')}
      >
        <Select
          aria-label={label}
          value={autoBackupRetentionHours}
          onChange={setAutoBackupRetentionHours}
          options={days.map((count) => ({
            value: count * 24,
            label: tPlural('settings.deviceBackups.days', count, {
              one: '{count} day',
              other: '{count} days',
            }),
          }))}
        />
      </SettingsRow>
      <OnDemand label={title} fallback={<Skeleton lines={3} />}>
        <DeviceBackups plain />
      </OnDemand>
    </SettingsCard>
  )
}
