import { X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Combobox, IconButton } from '@/shared/components'
import { countryOptions } from '@/shared/utils/countries'
import './CountryList.css'

interface CountryListProps {
  label: string
  /** Codes of countries. */
  countries: readonly string[]
  onChange: (countries: string[]) => void
}

/** Several countries, each added by typing. */
export function CountryList({ label, countries, onChange }: CountryListProps) {
  const { t, locale } = useTranslation()
  const options = countryOptions(locale)
  return (
    <div className="carnet-countries">
      <Combobox
        // Chosen ones stand below; the field is empty again for the next.
        key={countries.join()}
        label={label}
        placeholder={t('carnet.meta.addCountry', 'Add country')}
        value={null}
        options={options.filter(({ value }) => !countries.includes(value))}
        onChange={(code) => code && onChange([...countries, code])}
      />
      {countries.length > 0 && (
        <ul>
          {countries.map((code) => {
            const name = options.find(({ value }) => value === code)?.label ?? code
            return (
              <li key={code}>
                <span className="grow">{name}</span>
                <IconButton
                  data-edits
                  size="sm"
                  icon={X}
                  label={t('carnet.meta.removeCountry', 'Remove {name}', { name })}
                  onClick={() => onChange(countries.filter((other) => other !== code))}
                />
              </li>
            )
          })}
        </ul>
      )}
    </div>
  )
}
