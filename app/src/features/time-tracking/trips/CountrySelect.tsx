import { listPerDiemCountries } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'

interface CountrySelectProps {
  value: string
  onChange: (code: string) => void
}

/** The countries that have per diems. */
export function CountrySelect({ value, onChange }: CountrySelectProps) {
  const { t, locale } = useTranslation()
  return (
    <Select
      label={t('timeTracking.trip.country', 'Country')}
      value={value}
      onChange={onChange}
      options={listPerDiemCountries().map(({ code, nameEn, nameDe }) => ({
        value: code,
        label: locale === 'de' ? nameDe : nameEn,
      }))}
    />
  )
}
