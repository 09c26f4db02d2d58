/*
 * Edits the VAT of an expense in one of two modes: a select with a single rate, or the same select
 * on 'several' with an amount field for each rate. The mode follows from the saved tax lines, plus
 * a local flag for somebody who has chosen several rates but not yet typed an amount. A single
 * rate is saved through setTaxRate, amounts through withPrintedTaxes and set. Going back from
 * several rates to one asks first if there are tax lines to lose.
 */
import { useState } from 'react'
import { useIssuer } from '@/core/companies'
import { lacksVatRate, onlyRateOf, withPrintedTaxes } from '@/data/billing'
import { vatChoicesOf } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import type { ExpenseModel } from './useExpenseModel'

/**
 * Shares the select with the rates, which are numbers as text, so it must be caught before a value
 * is turned into a number.
 */
const several = 'several'

/** The VAT of an expense: one rate, or what the receipt prints for each of several. */
export function VatFields({ model }: { model: ExpenseModel }) {
  const { t, locale } = useTranslation()
  const { expense, isDraft, set, setTaxRate } = model
  const { isSmallBusiness, countryCode } = useIssuer(expense)
  const { taxLines = [], taxAmountOriginal, amountOriginal = 0 } = expense
  const taxRate = onlyRateOf(expense)
  const rates = vatChoicesOf(countryCode, taxRate)
  const [isSplitting, setIsSplitting] = useState(false)
  // The rate that waits for confirmation. Null means that no question is open; 0 is a rate that
  // can be chosen, so test against null and not for truth.
  const [wanted, setWanted] = useState<number | null>(null)
  // Tax lines that all come down to one rate count as a single rate. The flag overrules that, so
  // the fields don't vanish when the first typed amount leaves just one rate.
  const isSplit = (taxLines.length > 0 && taxRate === undefined) || isSplitting
  const percent = (rate: number) => formatPercent(rate, locale)
  const options = rates.map((rate) => ({
    value: String(rate),
    label: percent(rate),
  }))
  const choose = (value: string) => {
    if (value === several) return setIsSplitting(true)
    // Nothing is changed yet, so the select stays on 'several' while the dialog asks. Without tax
    // lines nothing can be lost, and the rate is set at once.
    if (isSplit && taxLines.length) return setWanted(Number(value))
    setIsSplitting(false)
    setTaxRate(Number(value))
  }
  // Rates on the receipt that the country doesn't offer get a field as well, and 0 gets none.
  // Choices of 19, 7 and 0 with lines for 7 and 5 give fields for 19, 7 and 5.
  const taxed = [...new Set([...rates, ...taxLines.map(({ ratePercent }) => ratePercent)])].filter(Boolean)
  const taxOf = (rate: number) => taxLines.find(({ ratePercent }) => ratePercent === rate)?.taxAmount
  // Hands over a line for every rate with a field, not just the changed one, so the others keep
  // their amounts. With 3.80 at 19% and 0.70 at 7%, writing 1.40 at 7% passes on 3.80 and 1.40; a
  // rate without a line goes in as 0.
  const setTax = (rate: number, taxAmount: number) =>
    set(
      withPrintedTaxes(
        expense,
        taxed.map((ratePercent) => ({
          ratePercent,
          taxAmount: ratePercent === rate ? taxAmount : (taxOf(ratePercent) ?? 0),
        })),
      ),
    )
  return (
    <>
      <Select
        label={t('expenses.vat.label', 'VAT')}
        labelEnd={!isSplit && taxAmountOriginal ? formatSum(taxAmountOriginal, locale) : undefined}
        value={isSplit ? several : taxRate === undefined ? null : String(taxRate)}
        placeholder={t('expenses.vat.choose', 'Choose')}
        hint={
          isDraft &&
          !isSplit &&
          !isSmallBusiness && (
            // Once answered it keeps its place: the fields below would move while somebody aims at them.
            <span className={lacksVatRate(expense) ? undefined : 'is-answered'}>
              {t('expenses.vat.needed', '0% is an answer, too.')}
            </span>
          )
        }
        disabled={!isDraft}
        options={[...options, { value: several, label: t('expenses.vat.several', 'Several rates') }]}
        onChange={choose}
      />
      {isSplit &&
        taxed.map((rate) => (
          <AmountField
            key={rate}
            label={t('expenses.vat.amount', 'VAT {rate}', { rate: percent(rate) })}
            value={taxOf(rate)}
            format={formatSum}
            disabled={!isDraft || !amountOriginal}
            hint={!amountOriginal && t('expenses.vat.totalFirst', 'Write the total first.')}
            onChange={(amount) => setTax(rate, amount ?? 0)}
          />
        ))}
      {wanted !== null && (
        <ConfirmDialog
          isOpen
          title={t('expenses.vat.oneTitle', 'Count one rate?')}
          message={t('expenses.vat.oneText', 'The amounts of the single VAT rates are then gone.')}
          confirmText={t('expenses.vat.one', 'Count {rate}', { rate: percent(wanted) })}
          onConfirm={() => {
            // The flag has to fall too, or the fields for several rates would stay although one
            // rate is set.
            setIsSplitting(false)
            setTaxRate(wanted)
            setWanted(null)
          }}
          onCancel={() => setWanted(null)}
        />
      )}
    </>
  )
}
