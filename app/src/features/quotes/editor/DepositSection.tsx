import { computeQuoteTotals, depositAmount, type QuoteDeposit } from '@common/sales/quotes'
import { dayBeforeWork } from '@/data/quotes'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { EditorSection, formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { QuoteModel } from './useQuoteModel'
import './DepositSection.css'

/** What the customer pays in advance, once they have accepted. The total stays what it is. */
export function DepositSection({ model: { quote, isReadOnly: disabled, set } }: { model: QuoteModel }) {
  const { t, locale } = useTranslation()
  const { deposit, currency = 'EUR' } = quote
  const { total } = computeQuoteTotals(quote)
  const { type = 'percent', value, dueDate } = deposit ?? {}
  const amount = depositAmount(deposit, total)
  const change = (fields: Partial<QuoteDeposit>) => {
    const proposed = deposit ? null : dayBeforeWork(quote)
    const next = { type, value: value ?? 0, dueDate: dueDate ?? proposed, ...fields }
    const most = next.type === 'percent' ? 100 : Math.max(0, total)
    set({ deposit: next.value > 0 ? { ...next, value: Math.min(most, next.value) } : null })
  }
  return (
    <EditorSection
      title={t('quotes.deposit.title', 'Deposit')}
      detail={amount ? `${formatSum(amount, locale)} ${currencyUnit(currency)}` : ''}
      isOpen={!!deposit}
    >
      <div className="quote-deposit">
        <AmountField
          label={t('quotes.deposit.amount', 'In advance, with VAT')}
          placeholder={t('invoices.lines.noDiscount', 'None')}
          value={value}
          disabled={disabled}
          onChange={(next) => change({ value: Math.max(0, next ?? 0) })}
        />
        <Segmented
          label={t('quotes.deposit.in', 'Deposit in')}
          value={type}
          segments={[
            { value: 'percent', label: '%' },
            { value: 'absolute', label: currencyUnit(currency) },
          ]}
          onChange={(next) => !disabled && change({ type: next })}
        />
        <DayField
          label={t('quotes.deposit.due', 'Payable by')}
          value={dueDate}
          disabled={disabled || !deposit}
          onChange={(day) => change({ dueDate: day || null })}
        />
      </div>
    </EditorSection>
  )
}
