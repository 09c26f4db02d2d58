import { useQuoteSettings } from '@/core/quotes'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { formatQuantity } from '@/shared/utils/quantity'
import type { QuoteModel } from './useQuoteModel'
import './QuoteTerms.css'

interface QuoteTermsProps {
  model: Pick<QuoteModel, 'quote' | 'isReadOnly' | 'set' | 'setMarkup'>
}

/** When the service is given, and what the offer binds to. */
export function QuoteTerms({ model }: QuoteTermsProps) {
  const { t } = useTranslation()
  const { quote, isReadOnly: disabled, set, setMarkup } = model
  const { markupPercent: usual } = useQuoteSettings()
  const { leistungsdatumStart: start, leistungsdatumEnd: end, lineItems = [] } = quote
  const isRented = lineItems.some(({ rawCost }) => rawCost !== undefined)
  return (
    <div className="quote-terms">
      <DayField
        name="serviceFrom"
        label={t('quotes.terms.from', 'Service from')}
        value={start}
        disabled={disabled}
        onChange={(day) =>
          set({
            leistungsdatumStart: day || null,
            ...((!end || end < day) && { leistungsdatumEnd: day || null }),
          })
        }
      />
      <DayField
        label={t('quotes.terms.to', 'to')}
        value={end}
        disabled={disabled}
        onChange={(day) => set({ leistungsdatumEnd: day || null })}
      />
      <DayField
        name="validUntil"
        label={t('quotes.list.validUntil', 'Valid until')}
        value={quote.validUntil}
        disabled={disabled}
        onChange={(validUntil) => set({ validUntil })}
      />
      <Select
        label={t('quotes.terms.binding', 'Binding')}
        value={quote.bindingMode ?? 'binding'}
        disabled={disabled}
        options={[
          { value: 'binding' as const, label: t('quotes.terms.isBinding', 'Binding offer') },
          { value: 'freibleibend' as const, label: t('quotes.terms.isFree', 'Only names a price') },
        ]}
        onChange={(bindingMode) => set({ bindingMode })}
      />
      {isRented && (
        <AmountField
          label={t('quotes.editor.lines.markup', 'Markup')}
          suffix="%"
          value={quote.markupPercent}
          placeholder={formatQuantity(usual)}
          format={formatQuantity}
          disabled={disabled}
          onChange={(value) => setMarkup(value === null ? null : Math.max(0, value), usual)}
        />
      )}
    </div>
  )
}
