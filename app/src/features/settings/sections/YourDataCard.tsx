/*
 * Renders the settings card for a person's own data: the consent switch, the export of personal
 * data, the row from LeftNamesRow and the factory reset. The work itself is done in hooks and
 * context; the card passes their state and handlers into the rows. While the export reports
 * progress, that text takes the place of the row's description, and the row gets both a start and
 * a cancel handler.
 */
import { FileDown, RotateCcw } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { useStorageActionsContext } from '@/shared/contexts/appContexts'
import { usePersonalDataFile } from '@/shared/hooks/storage/usePersonalDataFile'
import { usePrivacyConsent } from '@/shared/hooks/storage/usePrivacyConsent'
import { LeftNamesRow } from './LeftNamesRow'

export function YourDataCard() {
  const { t } = useTranslation()
  const { handleFactoryReset } = useStorageActionsContext()
  const file = usePersonalDataFile()
  return (
    <SettingsCard id="your-data" title={t('settings.yourData.title', 'Your data')}>
      <ConsentRow />
      <SettingsActionRow
        title={t('settings.yourData.export', 'Personal data')}
        description={
          file.progress ??
          t('settings.yourData.exportText', 'Everything that Kelvora knows about you, as a file to read.')
        }
        icon={FileDown}
        actionLabel={t('settings.yourData.exportAction', 'Save file')}
        data-tour="personal-data"
        isLoading={file.isRunning}
        onClick={file.save}
        onCancel={file.cancel}
      />
      <LeftNamesRow />
      <SettingsActionRow
        title={t('settings.yourData.reset', 'Factory reset')}
        description={t(
          'settings.yourData.resetText',
          'Deletes everything on this device. A backup is saved first.',
        )}
        icon={RotateCcw}
        actionLabel={t('settings.yourData.resetAction', 'Run factory reset')}
        onClick={handleFactoryReset}
      />
    </SettingsCard>
  )
}

/** Shown once the question was answered, to change the answer. */
function ConsentRow() {
  const { t } = useTranslation()
  // The answer has three states: yes, no and not asked yet. The two flags are needed to tell a
  // "no" from a missing answer.
  const { hasConsent, hasDeclined, setConsent } = usePrivacyConsent()
  // Without an answer there is nothing to change, so the row stays away. Once answered, the switch
  // writes 'declined' or 'true' and never returns to the unanswered state.
  if (!hasConsent && !hasDeclined) return null
  return (
    <div className="settings-row">
      <ToggleSwitch
        label={t('settings.yourData.consent', 'Kelvora may store things in this browser')}
        checked={hasConsent}
        onChange={() => setConsent(hasConsent ? 'declined' : 'true')}
      />
    </div>
  )
}
