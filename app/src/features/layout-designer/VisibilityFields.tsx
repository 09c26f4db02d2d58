/*
 * Edits the conditions under which a block shows: the type of customer, a list of countries and a
 * least number of lines. Each control changes one condition, and set merges it into the rest and
 * leaves out those that no longer ask for anything. The result goes to the owner as a whole, with
 * undefined standing for no condition at all.
 */
import { X } from 'lucide-react'
import type { LayoutBlock } from '@/data/pdf-templates'
import { useTranslation } from '@/i18n'
import { Combobox, IconButton, Select } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import { countryName, countryOptions } from '@/shared/utils/countries'
import { customerLabels } from './blockLabels'

/**
 * The property is optional on a block; NonNullable takes the undefined out, so callers pass {} for
 * a block without conditions.
 */
type Visibility = NonNullable<LayoutBlock['visibility']>

interface VisibilityFieldsProps {
  visibility: Visibility
  /** Reminders have none: a part that asks for some would show on no paper. */
  hasLines: boolean
  /** Undefined once the part shows on every paper. */
  onChange: (visibility: Visibility | undefined) => void
}

/** On which papers a part shows: for some customers only, or from some lines on. */
export function VisibilityFields({ visibility, hasLines, onChange }: VisibilityFieldsProps) {
  const { t, locale } = useTranslation()
  // The empty default lets the country list be filtered and spread without checks. Countries
  // already in it are left out of the options below, so none can be picked twice.
  const { customerType, countryCode = [], minLineCount } = visibility
  const customers = customerLabels(t)
  // Drops empty lists and falsy values, so a condition that limits nothing isn't kept. Removing DE
  // from { countryCode: ['DE'] } leaves an empty list, which goes, and undefined is reported. A
  // line count is cut to a whole number first: 2.7 becomes 2, while 0.5 and -3 become 0 and are
  // dropped here. Where papers have no lines, a count already set still shows its field so that it
  // can be cleared.
  const set = (changes: { [Name in keyof Visibility]: Visibility[Name] | undefined }) => {
    const next = Object.entries({ ...visibility, ...changes }).filter(([, value]) =>
      Array.isArray(value) ? value.length : value,
    )
    onChange(next.length ? Object.fromEntries(next) : undefined)
  }
  return (
    <>
      <h3>{t('layoutDesigner.visibility.title', 'Shown on')}</h3>
      <Select
        label={t('layoutDesigner.visibility.customers', 'Papers for')}
        value={customerType ?? 'all'}
        options={[
          { value: 'all' as const, label: t('layoutDesigner.visibility.all', 'Everybody') },
          { value: 'business' as const, label: customers.business },
          { value: 'consumer' as const, label: customers.consumer },
        ]}
        onChange={(type) => set({ customerType: type === 'all' ? undefined : type })}
      />
      <Combobox
        label={t('layoutDesigner.visibility.countries', 'Only in these countries')}
        placeholder={t('layoutDesigner.visibility.anywhere', 'Everywhere')}
        value={null}
        options={countryOptions(locale).filter(({ value }) => !countryCode.includes(value))}
        onChange={(code) => code && set({ countryCode: [...countryCode, code] })}
      />
      {countryCode.length > 0 && (
        <ul className="grid gap-1">
          {countryCode.map((code) => (
            <li key={code} className="line">
              <span className="grow">{countryName(code, locale) || code}</span>
              <IconButton
                icon={X}
                size="sm"
                label={t('layoutDesigner.visibility.remove', 'Remove {country}', {
                  country: countryName(code, locale) || code,
                })}
                onClick={() => set({ countryCode: countryCode.filter((one) => one !== code) })}
              />
            </li>
          ))}
        </ul>
      )}
      {(hasLines || !!minLineCount) && (
        <NumberField
          label={t('layoutDesigner.visibility.lines', 'From so many lines on')}
          value={minLineCount}
          step={1}
          onChange={(count) => set({ minLineCount: count ? Math.max(0, Math.trunc(count)) : undefined })}
        />
      )}
    </>
  )
}
