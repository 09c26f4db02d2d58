import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  agreedTotals,
  calculateTotals,
  hasTotals,
  movedCharge,
  type PersistedTotalsBaseline,
  resolvePersistedTotals,
  type StoredTotals,
  subrentalPricingSignature,
  withCharge,
  withGearThatIsOut,
} from '@/data/rental'

/** The working copy of a sub-rental, with what only its form has. */
export interface SubrentalValues extends Omit<RentalTransaction, 'id'> {
  id?: string
  /** What the stored totals were agreed for. */
  pricedFor?: string
  /** The renter becomes a contact. */
  keepsContact?: boolean
}

export const valuesOf = (rental: Omit<RentalTransaction, 'id'> & { id?: string }): SubrentalValues => ({
  ...withCharge({ ...rental, id: rental.id ?? '' }),
  ...(hasTotals({ ...rental, id: '' }) && { pricedFor: subrentalPricingSignature(rental) }),
})

const buildPersistedTotalsBaseline = (values: SubrentalValues): PersistedTotalsBaseline | null => {
  const { pricedFor, daily_rate, subtotal, tax_amount, total_amount } = values
  return pricedFor === undefined
    ? null
    : { signature: pricedFor, daily_rate, subtotal, tax_amount, total_amount }
}

/** With all units that are out, which stay, and with the days that are paid of the period as it is now. */
export function chargedValues(values: SubrentalValues): SubrentalValues {
  const { items = values.items } = withGearThatIsOut({ ...values, id: values.id ?? '' })
  const charged_days = movedCharge(values)
  const whole = items === values.items ? values : { ...values, items }
  return charged_days === values.charged_days ? whole : { ...whole, charged_days }
}

/** What the sub-rental costs now: an agreed price, as long as nothing changed that it was agreed for. */
export const totalsOf = (values: SubrentalValues): Required<StoredTotals> =>
  resolvePersistedTotals(chargedValues(values), buildPersistedTotalsBaseline(values))

/** The price without tax that was agreed; null where it is what the lines cost. */
export function agreedNetOf(values: SubrentalValues): number | null {
  const { subtotal } = totalsOf(values)
  return Math.abs(subtotal - calculateTotals(chargedValues(values)).subtotal) >= 0.005 ? subtotal : null
}

/** Sets an agreed net price; null goes back to what the lines cost. */
export function withAgreedPrice(values: SubrentalValues, net: number | null): Partial<SubrentalValues> {
  if (net === null) return { pricedFor: '' }
  return { ...agreedTotals(net, values), pricedFor: subrentalPricingSignature(values) }
}

/** Taxes it in another way. An agreed price is one without tax, and stays. */
export function withOtherTax(
  values: SubrentalValues,
  tax: Pick<SubrentalValues, 'tax_rate' | 'tax_treatment'>,
): Partial<SubrentalValues> {
  const agreed = agreedNetOf(values)
  return { ...tax, ...(agreed !== null && withAgreedPrice({ ...values, ...tax }, agreed)) }
}

/** The fields of the record. */
export function fieldsOf(values: SubrentalValues): Omit<SubrentalValues, 'pricedFor' | 'keepsContact'> {
  const { pricedFor: _, keepsContact: __, ...fields } = chargedValues(values)
  return { ...fields, ...totalsOf(values) }
}
