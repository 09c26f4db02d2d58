/*
 * Sets out the steps of the form and checks what keeps a sub-rental from being saved. Each step
 * names the fields whose faults belong to it, and faultsOf returns its messages under those same
 * field names. That shared naming is what lets a fault be traced to a step, so a newly checked
 * field has to be listed in a step as well.
 */
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'

/**
 * The form looks up the content of a step by this id, and the rail its fact.
 */
export type StepId = 'renter' | 'gear' | 'period' | 'handover' | 'price'

/** A part of the form. */
export interface SubrentalFormStep {
  id: StepId
  labelKey: string
  /** The label in English. */
  fallback: string
  /** Faults of these fields belong to the step. */
  errorFields: readonly (keyof RentalTransaction)[]
  /** The step is complete once these fields are right. */
  requiredFields: readonly (keyof RentalTransaction)[]
}

/**
 * The order here is that of the rail, and positions in it count: the form opens the gear step by
 * its index.
 */
export const subrentalFormSteps: readonly SubrentalFormStep[] = [
  {
    id: 'renter',
    labelKey: 'subrentals.form.renter',
    fallback: 'Renter',
    errorFields: ['renter_name', 'renter_email'],
    requiredFields: ['renter_name'],
  },
  {
    id: 'gear',
    labelKey: 'subrentals.form.gear',
    fallback: 'Gear',
    errorFields: ['items'],
    requiredFields: ['items'],
  },
  {
    id: 'period',
    labelKey: 'subrentals.form.period',
    fallback: 'Period',
    errorFields: ['start_date', 'end_date'],
    requiredFields: ['start_date', 'end_date'],
  },
  {
    id: 'handover',
    labelKey: 'subrentals.form.handover',
    fallback: 'Meeting point',
    errorFields: ['return_at'],
    requiredFields: [],
  },
  {
    id: 'price',
    labelKey: 'subrentals.form.price',
    fallback: 'Price and notes',
    errorFields: ['tax_rate'],
    requiredFields: [],
  },
]

/**
 * A text is a fault; false, null or a missing field is none.
 */
type Faults = Partial<Record<keyof RentalTransaction, string | false | null>>

/**
 * Asks for one @ with something before it and a dot within what follows. White space is refused
 * anywhere, line breaks included.
 */
const address = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

/** What keeps a sub-rental from being saved, in words. */
export function faultsOf(rental: Partial<RentalTransaction>, t: Translate): Faults {
  const { renter_name, renter_email = '', items = [], start_date, end_date } = rental
  const { pickup_at, return_at, tax_rate = 0 } = rental
  // The limits themselves are allowed: a quantity of 0 and a discount of 100 pass, a discount of
  // 101 doesn't. Missing numbers count as 0.
  const isBadLine = items.some(
    ({ price = 0, discount = 0, quantity = 0 }) =>
      price < 0 || quantity < 0 || discount < 0 || discount > 100,
  )
  // Days and times are compared as text, which gives the right order for ISO dates of the same
  // form. Equal ones pass, so a rental of a single day is fine. The order is checked only once
  // both ends are there.
  return {
    renter_name: !renter_name?.trim() && t('subrentals.fault.renter', 'Write who rents it.'),
    renter_email:
      !!renter_email.trim() &&
      !address.test(renter_email.trim()) &&
      t('subrentals.fault.email', 'This is no email address.'),
    items: !items.length
      ? t('subrentals.fault.gear', 'Add what goes out.')
      : isBadLine &&
        t('subrentals.fault.line', 'Prices and quantities are 0 or more, discounts between 0 and 100%.'),
    start_date: !start_date && t('subrentals.fault.start', 'Choose the first day.'),
    end_date: !end_date
      ? t('subrentals.fault.end', 'Choose the last day.')
      : !!start_date &&
        end_date < start_date &&
        t('subrentals.fault.order', 'The last day is before the first.'),
    return_at:
      !!pickup_at &&
      !!return_at &&
      return_at < pickup_at &&
      t('subrentals.fault.return', 'It would come back before it goes out.'),
    tax_rate: (tax_rate < 0 || tax_rate > 100) && t('subrentals.fault.tax', 'The VAT is between 0 and 100%.'),
  }
}

/**
 * Keeps the order in which faultsOf lists its fields. An empty message would drop out like false.
 */
export const fieldsWithFaults = (faults: Faults): string[] =>
  Object.entries(faults).flatMap(([field, fault]) => (fault ? field : []))
