import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Checkbox } from './Checkbox'
import './BulkField.css'

interface BulkFieldProps {
  isApplied: boolean
  onApply: (isApplied: boolean) => void
  /** The field itself. */
  children: ReactNode
}

/** A field of a form for several records at once: only what is ticked is written to them. */
export function BulkField({ isApplied, onApply, children }: BulkFieldProps) {
  const { t } = useTranslation()
  return (
    <div className="ui-bulk-field">
      <Checkbox aria-label={t('ui.bulk.apply', 'Apply to selected')} checked={isApplied} onChange={onApply} />
      <div className="grow">
        {children}
        {!isApplied && <p className="ui-field-hint">{t('ui.bulk.unchanged', 'Leave unchanged')}</p>}
      </div>
    </div>
  )
}
