import { useMemo } from 'react'
import { calendarRegions, defaultRegion } from '@/data/time-tracking'
import { type Locale, setLocale, useTranslation } from '@/i18n'
import { Combobox, Segmented, SignatureUpload } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useUiContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { DeviceCard } from './DeviceCard'

const languages: { value: Locale; label: string }[] = [
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
]

export default function GeneralSettings() {
  return (
    <>
      <LanguageCard />
      <SignatureCard />
      <DeviceCard />
    </>
  )
}

function LanguageCard() {
  const { t, locale } = useTranslation()
  const { calendarRegion, setCalendarRegion } = useUiContext()
  const regions = useMemo(() => calendarRegions(t, locale), [t, locale])

  const choose = async (language: Locale) => {
    if (await setLocale(language)) return
    showToast({
      type: 'error',
      code: 'OFFLINE',
      message: t('settings.language.failed', 'The texts could not be loaded. Try again when you are online.'),
    })
  }
  return (
    <SettingsCard title={t('settings.language.title', 'Language and region')}>
      <SettingsRow title={t('settings.language.label', 'Language')}>
        <Segmented
          label={t('settings.language.label', 'Language')}
          value={locale}
          onChange={(language) => void choose(language)}
          segments={languages}
        />
      </SettingsRow>
      <SettingsRow
        title={t('settings.region.label', 'Calendar region')}
        description={t('settings.region.text', 'Its public holidays stand in calendars.')}
      >
        <Combobox
          aria-label={t('settings.region.label', 'Calendar region')}
          value={calendarRegion || defaultRegion}
          onChange={(region) => region && setCalendarRegion(region)}
          options={regions}
          required
        />
      </SettingsRow>
    </SettingsCard>
  )
}

function SignatureCard() {
  const { t } = useTranslation()
  const { savedSignature, setSavedSignature } = useUiContext()
  return (
    <SettingsCard
      title={t('settings.signature.title', 'Signature')}
      text={t('settings.signature.text', 'Ready for papers that you sign, such as timesheets.')}
    >
      <SignatureUpload
        label={t('settings.signature.label', 'Your signature')}
        signature={savedSignature}
        onChangeSignature={setSavedSignature}
      />
    </SettingsCard>
  )
}
