import { FileDown, RotateCcw } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { useStorageActionsContext } from '@/shared/contexts/appContexts'
import { usePrivacyConsent } from '@/shared/hooks/storage/usePrivacyConsent'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'

export function YourDataCard() {
  const { t } = useTranslation()
  const { downloadPersonalData, handleFactoryReset } = useStorageActionsContext()
  const { isRunning, run } = useLongTask('settings.personalData')
  return (
    <SettingsCard id="your-data" title={t('settings.yourData.title', 'Your data')}>
      <ConsentRow />
      <SettingsActionRow
        title={t('settings.yourData.export', 'Personal data')}
        description={t(
          'settings.yourData.exportText',
          'Everything that Kelvora knows about you, as a file to read.',
        )}
        icon={FileDown}
        actionLabel={t('settings.yourData.exportAction', 'Save file')}
        data-tour="personal-data"
        isLoading={isRunning}
        onClick={() =>
          void run(
            downloadPersonalData,
            t('settings.yourData.notSaved', 'The file was not saved. Try again.'),
          )
        }
      />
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
  const { hasConsent, hasDeclined, setConsent } = usePrivacyConsent()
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
