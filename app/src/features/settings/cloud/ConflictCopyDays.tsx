/*
 * Offers the numbers of days that the cleanup of conflict copies lists, and saves the chosen one
 * to the preferences. The select keeps no state of its own: what it shows comes from
 * useConflictCopyDays.
 */
import { setPreferences } from '@/core/state'
import { conflictCopyDays } from '@/data/storage-service/conflictBackupCleanup'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { SettingsRow } from '@/shared/components/SettingsCard'
import { useConflictCopyDays } from './useConflictCopyDays'

/** For how long both versions stay of what two devices changed at once. */
export function ConflictCopyDays() {
  const { t, tPlural } = useTranslation()
  // Serves twice, as the visible title of the row and as the name of the select for screen
  // readers.
  const label = t('settings.cloudBackups.keep', 'Keep both versions after a conflict for')
  return (
    <SettingsRow title={label}>
      <Select
        aria-label={label}
        value={useConflictCopyDays()}
        onChange={(days) => setPreferences({ conflictCopyDays: days })}
        options={conflictCopyDays.map((count) => ({
          value: count,
          label: tPlural('settings.deviceBackups.days', count, {
            one: '{count} day',
            other: '{count} days',
          }),
        }))}
      />
    </SettingsRow>
  )
}
