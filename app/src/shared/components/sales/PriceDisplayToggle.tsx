/*
 * Switches between net and gross display of prices. It keeps no state and converts no amounts: the
 * caller hands in the current value, and has to store what onChange reports for the switch to
 * move.
 */
import { useTranslation } from '@/i18n'
import { Segmented } from '..'

/** Amounts are stored net; this only says how they are shown. */
export type PriceDisplay = 'netto' | 'brutto'

interface PriceDisplayToggleProps {
  value: PriceDisplay
  onChange: (value: PriceDisplay) => void
}

export function PriceDisplayToggle({ value, onChange }: PriceDisplayToggleProps) {
  const { t } = useTranslation()
  return (
    <Segmented
      label={t('invoices.editor.bruttoNetto.label', 'Price display')}
      value={value}
      onChange={onChange}
      segments={[
        { value: 'netto', label: t('invoices.editor.bruttoNetto.netto', 'Net') },
        { value: 'brutto', label: t('invoices.editor.bruttoNetto.brutto', 'Gross') },
      ]}
    />
  )
}
