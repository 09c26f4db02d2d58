import { memo } from 'react'
import { findContact } from '@/core/contacts'
import { useQuoteSettings } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { CurrencySelect } from '@/shared/components/sales'
import { formatQuantity } from '@/shared/utils/quantity'
import type { QuoteModel } from './useQuoteModel'
import './QuoteTerms.css'

interface QuoteTermsProps {
  model: Pick<QuoteModel, 'quote' | 'isReadOnly' | 'set' | 'setMarkup'>
}

/** All fields of a quote that are shown here: the types hold the section to them. */
const shown = [
  'leistungsdatumStart',
  'leistungsdatumEnd',
  'validUntil',
  'bindingMode',
  'markupPercent',
  'currency',
  'customerSnapshot',
] as const

type Shown = Pick<Quote, (typeof shown)[number] | 'lineItems'>

const hasRented = ({ lineItems = [] }: Shown) => lineItems.some(({ rawCost }) => rawCost !== undefined)

const hasPrices = ({ lineItems = [] }: Shown) => lineItems.some(({ unitPrice }) => unitPrice)

/** When the service is given, and what the offer binds to. A typed price leaves it alone. */
export const QuoteTerms = memo(function QuoteTerms({ model }: QuoteTermsProps) {
  const { t } = useTranslation()
  const { isReadOnly: disabled, set, setMarkup } = model
  const quote: Shown = model.quote
  const { markupPercent } = useQuoteSettings(model.quote)
  const customer = findContact(quote.customerSnapshot?.contactId)
  // What was agreed with the customer comes before what the business asks of all others.
  const usual = customer?.defaultMarkupPercent ?? markupPercent
  const { leistungsdatumStart: start, leistungsdatumEnd: end } = quote
  return (
    <div className="quote-terms">
      <DayField
        name="serviceFrom"
        label={t('quotes.terms.from', 'Service from')}
        value={start}
        disabled={disabled}
        onChange={(day) => set({ leistungsdatumStart: day || null })}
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
      <CurrencySelect
        value={quote.currency}
        hasPrices={hasPrices(quote)}
        disabled={disabled}
        onChange={(currency) => set({ currency })}
      />
      {hasRented(quote) && (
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
}, isSame)

function isSame({ model: before }: QuoteTermsProps, { model }: QuoteTermsProps): boolean {
  const { isReadOnly, set, setMarkup, quote } = model
  const isUnchanged = before.isReadOnly === isReadOnly && before.set === set && before.setMarkup === setMarkup
  return (
    isUnchanged &&
    hasRented(before.quote) === hasRented(quote) &&
    hasPrices(before.quote) === hasPrices(quote) &&
    shown.every((field) => before.quote[field] === quote[field])
  )
}
