/*
 * Edits the agreed price, deposit, currency, tax, lender and notes of a rental draft. Fields whose
 * change affects others go through helpers that build a patch from the current values, so price
 * and tax stay in step. A sold quote or an issued invoice locks the fields that the customer
 * already relies on.
 */
import { useIfLoaded } from '@/core/records'
import { lenderOf, useLender } from '@/core/rental'
import { invoicesLinkedTo, isIssued, TAX_TREATMENTS } from '@/data/invoices'
import { isStanding, type SoldRental } from '@/data/quotes'
import { invoices } from '@/data/records/invoices'
import { calculateTotals, taxTreatmentOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Select, TextArea } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CompanyField } from '@/shared/components/CompanyField'
import { CurrencySelect, formatSum, useTaxTreatmentName } from '@/shared/components/sales'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import {
  agreedNetOf,
  chargedValues,
  type SubrentalValues,
  withAgreedPrice,
  withOtherTax,
} from './subrentalValues'

/** Whether a customer holds an invoice of it: one of its own, or one of the books. */
function useIsInvoiced({ id = '', invoice_number }: SubrentalValues): boolean {
  // Until the invoices are loaded, just the rental's own number counts, so the answer can turn to
  // true a moment later.
  const books = useIfLoaded(invoices) ?? []
  // Drafts and canceled invoices don't count, and neither do a storno or a credit note, which are
  // linked to the rental as well but don't bill it.
  const standing = invoicesLinkedTo(books, 'subrental', id).filter(
    (invoice) => isIssued(invoice) && isStanding(invoice) && !invoice.isStorno && !invoice.isCreditNote,
  )
  // A number made of spaces counts as none.
  return !!invoice_number?.trim() || standing.length > 0
}

/** What is charged besides the lines, and what both have agreed. */
export function PriceStep({ form, sold }: { form: Draft<SubrentalValues>; sold: SoldRental | null }) {
  const { t, locale } = useTranslation()
  const treatmentName = useTaxTreatmentName()
  const { values } = form
  // The lender as the values stand now. It supplies the currency and company where the rental
  // names none, and is what a new lender is compared with.
  const issuer = useLender(values)
  const isInvoiced = useIsInvoiced(values)
  const treatment = taxTreatmentOf(values) ?? 'standard'
  // Shown as the placeholder of the agreed price, so an empty field still tells what lines and
  // days come to.
  const live = calculateTotals(chargedValues(values)).subtotal
  // Switches the company that rents the gear out, and its tax along with it where that is due.
  const changeLender = (companyId: string) => {
    const lender = lenderOf({ companyId })
    const { taxTreatment: tax_treatment, taxRate: tax_rate } = lender
    // Between two lenders of the same country and the same small business status, treatment and
    // rate stay as they are, including what was chosen by hand. If either differs, the new
    // lender's own treatment and rate replace them.
    const isTaxedAlike =
      lender.isSmallBusiness === issuer.isSmallBusiness && lender.countryCode === issuer.countryCode
    // Takes the current values from the draft and not from this drawing, as the tax patch is built
    // on them. When both are taxed alike the spread gets false, which adds nothing.
    form.set((current) => ({
      companyId,
      ...(!isTaxedAlike && withOtherTax(current, { tax_treatment, tax_rate })),
    }))
  }
  // The subtotal of a sold quote goes before the agreed price, even when it is 0. A deposit below
  // 0 is stored as 0, and 0 is shown as an empty field. The rate can be typed under the standard
  // treatment alone. A gear request locks the currency but not the lender.
  return (
    <div className="subrental-fields">
      <AmountField
        label={t('subrentals.form.agreed', 'Agreed price, net')}
        placeholder={formatSum(live, locale)}
        hint={
          sold
            ? t('subrentals.price.sold', 'Sold on {number}', { number: sold.number })
            : t('subrentals.form.agreedHint', 'Stays until lines or days change')
        }
        disabled={!!sold}
        value={sold?.subtotal ?? agreedNetOf(values)}
        onChange={(net) => form.set((current) => withAgreedPrice(current, net))}
      />
      <AmountField
        label={t('subrentals.form.deposit', 'Deposit')}
        value={values.deposit_amount || null}
        onChange={(amount) => form.set({ deposit_amount: Math.max(0, amount ?? 0) })}
      />
      <CurrencySelect
        value={values.currency || issuer.currency}
        hasPrices={(values.items ?? []).some(({ price }) => price)}
        // Whoever has accepted a quote by a request goes on reading its currency.
        disabled={!!sold || isInvoiced || !!values.gear_request_id}
        onChange={(currency) => form.set({ currency })}
      />
      <Select
        label={t('subrentals.form.taxTreatment', 'Tax treatment')}
        value={treatment}
        options={TAX_TREATMENTS.map((value) => ({ value, label: treatmentName(value) }))}
        onChange={(tax_treatment) => form.set((current) => withOtherTax(current, { tax_treatment }))}
      />
      <AmountField
        label={t('subrentals.form.taxRate', 'VAT')}
        suffix="%"
        read={readQuantity}
        format={formatQuantity}
        disabled={treatment !== 'standard'}
        error={form.field('tax_rate').error}
        value={values.tax_rate}
        onChange={(rate) => form.set((current) => withOtherTax(current, { tax_rate: rate ?? 0 }))}
      />
      <CompanyField
        document={{ companyId: values.companyId ?? issuer.companyId }}
        disabled={!!sold || isInvoiced}
        onChange={changeLender}
      />
      <TextArea
        className="whole"
        label={t('subrentals.form.notes', 'Terms and notes')}
        hint={t('subrentals.form.notesHint', 'Stand on the quote and the invoice')}
        rows={4}
        {...form.field('notes')}
      />
    </div>
  )
}
