import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { billOf } from './bill'
import { hasTotals, rentalDaysOf } from './pricing'

type Charge = RentalTransaction['charged_days']
type Dated = Pick<RentalTransaction, 'start_date' | 'end_date' | 'charged_days' | 'gear_request_id'>

/**
 * The days of this period that are paid, where somebody has asked for the gear: those of preparation and return stay free
 * when it moves. A longer period than was agreed has more paid days, a shorter one at most its own: whoever takes a change
 * back comes to the agreed sum again. Of other rentals all days count.
 */
export function movedCharge({ gear_request_id, charged_days: charge, ...rental }: Dated): Charge {
  const { start_date: start = '', end_date: end = '' } = rental
  if (!gear_request_id || !charge || (charge.start === start && charge.end === end)) return charge
  const agreed = charge.agreed ?? {
    count: charge.count,
    days: rentalDaysOf({ start_date: charge.start, end_date: charge.end }),
  }
  const days = rentalDaysOf(rental)
  return { count: Math.min(days, agreed.count + Math.max(0, days - agreed.days)), start, end, agreed }
}

/**
 * The rental with the days that are paid. Older ones don't say them: as long as nobody has changed such a one, the sum that
 * was agreed does.
 */
export function withCharge(rental: RentalTransaction): RentalTransaction {
  const { gear_request_id, charged_days, start_date: start = '', end_date: end = '' } = rental
  if (!gear_request_id || charged_days || !hasTotals(rental)) return rental
  const { days: count, difference } = billOf(rental)
  return !difference && count < rentalDaysOf(rental)
    ? { ...rental, charged_days: { count, start, end } }
    : rental
}
