/*
 * Puts together the general page: language and calendar region, units and currency, the signature,
 * and the card for this device. The cards share no state with each other. Each reads its values
 * through hooks and writes them back through `setPreferences`, `setLocale` or the setters of the
 * UI context, so what is selected follows the stored value rather than the click.
 */
import { useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import { setPreferences, useUserCurrency, useUserUnits } from '@/core/state'
import { useOwnRegion } from '@/core/time-tracking'
import { calendarRegions } from '@/data/time-tracking'
import { type Locale, setLocale, useTranslation } from '@/i18n'
import { Combobox, Segmented, SignatureUpload } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useUiContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { DeviceCard } from './DeviceCard'

/**
 * Each language is named in itself and not translated, so that people find their own whatever
 * language is set.
 */
const languages: { value: Locale; label: string }[] = [
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
]

export default function GeneralSettings() {
  return (
    <>
      <LanguageCard />
      <UnitsCard />
      <SignatureCard />
      <DeviceCard />
    </>
  )
}

function LanguageCard() {
  const { t, locale } = useTranslation()
  const { setCalendarRegion } = useUiContext()
  const region = useOwnRegion()
  // The names of the regions depend on the language, so the list is built anew when it changes and
  // kept otherwise. The combobox passes on a chosen region only if it is not empty, so clearing
  // the field cannot erase the stored one.
  const regions = useMemo(() => calendarRegions(t, locale), [t, locale])

  // `setLocale` resolves to a truthy value when the switch worked. Otherwise a toast explains the
  // failure, and the control keeps showing `locale`, the language still in use.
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
          value={region}
          onChange={(chosen) => chosen && setCalendarRegion(chosen)}
          options={regions}
          required
        />
      </SettingsRow>
    </SettingsCard>
  )
}

/**
 * `as const` keeps the two literal types, which `names[value]` needs. Another unit also needs its
 * name in `names`.
 */
const unitsInUse = ['metric', 'imperial'] as const
/**
 * Offered to everybody. The currency of the papers and the current one are added, and the Set
 * drops duplicates while keeping the order: papers in CHF and planning in SEK give EUR, USD, GBP,
 * CHF, SEK. SEK goes away once another is chosen, as only the current value had brought it in.
 */
const currencies = ['EUR', 'USD', 'GBP']

function UnitsCard() {
  const { t } = useTranslation()
  const units = useUserUnits()
  const currency = useUserCurrency()
  // Renamed, since `currency` here already means the one for planning. The control writes only
  // that one and leaves the issuer's as it is.
  const { currency: ofPapers } = useIssuer()
  const names = {
    metric: t('settings.units.metric', 'Metric'),
    imperial: t('settings.units.imperial', 'Imperial'),
  }
  return (
    <SettingsCard title={t('settings.units.title', 'Units and currency')}>
      <SettingsRow
        title={t('settings.units.label', 'Units')}
        description={t(
          'settings.units.text',
          'Kilograms and meters, or pounds and feet. Customs papers are always metric.',
        )}
      >
        <Segmented
          label={t('settings.units.label', 'Units')}
          value={units}
          onChange={(next) => setPreferences({ units: next })}
          segments={unitsInUse.map((value) => ({ value, label: names[value] }))}
        />
      </SettingsRow>
      <SettingsRow
        title={t('settings.currency.label', 'Currency')}
        description={t(
          'settings.currency.text',
          'Changes the sign of gear values, rental prices and budgets, and converts nothing. Invoices, quotes, hours, expenses and books keep their own.',
        )}
      >
        <Segmented
          label={t('settings.currency.label', 'Currency')}
          value={currency}
          onChange={(next) => setPreferences({ currency: next })}
          // Whoever bills in francs plans in them, too. Older data may have another one, which stays until somebody chooses.
          segments={[...new Set([...currencies, ofPapers, currency])].map((code) => ({
            value: code,
            label: code,
          }))}
        />
      </SettingsRow>
    </SettingsCard>
  )
}

/**
 * Keeps no copy of its own: the signature is read from the UI context, and a new one goes directly
 * to its setter.
 */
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
