import { use } from 'react'
import { techSpecFields, type ValueDrift } from '@/data/call-sheets'
import type { CallSheetTechSpecs as TechSpecs } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { DriftIndicator } from './DriftIndicator'
import { specLabel } from './driftLines'
import './CallSheetTechSpecs.css'

interface CallSheetTechSpecsProps {
  techSpecs: TechSpecs
  hasOverride: (path: string) => boolean
  getDriftForField: (path: string) => ValueDrift | null | undefined
  onReset: (path: string) => void
  /** Writes a value by hand; lenses are parted by commas. */
  onChange: (field: keyof TechSpecs, value: string) => void
}

/** How the first camera records, with what somebody changed and what has changed since. */
export function CallSheetTechSpecs({
  techSpecs,
  hasOverride,
  getDriftForField,
  onReset,
  onChange,
}: CallSheetTechSpecsProps) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const rows = techSpecFields.map((field) => [field, specLabel(field, t)] as const)
  const textOf = (field: keyof TechSpecs) => {
    const value = techSpecs[field]
    return Array.isArray(value) ? value.join(', ') : value
  }
  const isEmpty = rows.every(([field]) => {
    const path = `techSpecs.${field}`
    return !textOf(field).trim() && !hasOverride(path)
  })
  if (isEmpty) {
    return (
      <p className="muted">
        {t('callSheet.techSpecs.none', 'Choose a camera under Camera Package, and it stands here.')}
      </p>
    )
  }
  return (
    <div className="sheet-specs">
      {rows.map(([field, label]) => {
        const path = `techSpecs.${field}`
        return (
          <div key={field} className="spec-row">
            <span className="secondary">{label}</span>
            <input
              className="ui-bare-input"
              aria-label={label}
              readOnly={isReadOnly}
              value={textOf(field)}
              placeholder="—"
              onChange={({ target }) => onChange(field, target.value)}
            />
            <DriftIndicator
              hasOverride={hasOverride(path)}
              drift={getDriftForField(path)}
              onReset={() => onReset(path)}
            />
          </div>
        )
      })}
    </div>
  )
}
