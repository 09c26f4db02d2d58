/*
 * Offers the project colors as one group of radio buttons and hands the pick to the caller, who
 * holds the value. In a read-only context the fieldset is disabled, which disables the radio
 * buttons inside it too.
 */
import { type CSSProperties, use, useId } from 'react'
import { type ProjectColor, projectColors, projectColorValue } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import './ColorField.css'

interface ColorFieldProps {
  value: ProjectColor
  onChange: (color: ProjectColor) => void
}

/** The dot by which a project is found on the dashboard and in calendars. */
export function ColorField({ value, onChange }: ColorFieldProps) {
  const { t } = useTranslation()
  // Radio buttons with the same name exclude each other across a form, so each rendered field
  // needs a name of its own.
  const group = useId()
  const isReadOnly = use(ReadOnly)
  // The `Record` type makes the compiler ask for a name here when a color is added.
  const names: Record<ProjectColor, string> = {
    blue: t('dashboard.colors.blue', 'Blue'),
    green: t('dashboard.colors.green', 'Green'),
    orange: t('dashboard.colors.orange', 'Orange'),
    purple: t('dashboard.colors.purple', 'Purple'),
    red: t('dashboard.colors.rose', 'Rose'),
  }
  return (
    <fieldset className="ui-label color-field" disabled={isReadOnly}>
      <legend className="cap">{t('dashboard.colors.label', 'Color')}</legend>
      <div className="line">
        {projectColors.map((color) => (
          <label
            key={color}
            style={{ '--p': projectColorValue(color) } as CSSProperties}
            title={names[color]}
          >
            <input
              type="radio"
              name={group}
              checked={color === value}
              onChange={() => onChange(color)}
              aria-label={names[color]}
            />
          </label>
        ))}
      </div>
    </fieldset>
  )
}
