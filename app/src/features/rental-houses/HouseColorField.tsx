import { type CSSProperties, useId } from 'react'
import { dotColor, providerColors } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import './HouseColorField.css'

interface HouseColorFieldProps {
  value: string | null | undefined
  onChange: (color: string | null) => void
}

/** The dot by which a rental house is found in all gear lists; without a choice each project gives it one. */
export function HouseColorField({ value, onChange }: HouseColorFieldProps) {
  const { t } = useTranslation()
  const group = useId()
  return (
    <fieldset className="ui-label house-color wide">
      <legend className="cap">{t('rentalHouses.color', 'Color in gear lists')}</legend>
      <div className="line">
        {providerColors.map((color, index) => (
          <input
            key={color}
            type="radio"
            name={group}
            style={{ '--p': `var(--v2-provider-${dotColor(color)})` } as CSSProperties}
            aria-label={t('rentalHouses.colorNumber', 'Color {number}', { number: index + 1 })}
            checked={value === color}
            onChange={() => onChange(color)}
          />
        ))}
        {value && (
          <Button variant="link" size="sm" onClick={() => onChange(null)}>
            {t('rentalHouses.noColor', 'No own color')}
          </Button>
        )}
      </div>
    </fieldset>
  )
}
