import { dayNumber } from '@common/wallTime'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { billOf } from '@/data/rental'
import { lineIdOf, shiftIsoDate } from './agreedRental'
import type { AgreedGear, GearRequest, GearRequestItem } from './gearRequest'
import { isAgreed } from './statuses'

/** The days of preparation and return stay as they were agreed, while the rental is long enough for them. */
function daysOf({ prep_days, return_days }: GearRequest, rental: RentalTransaction): AgreedGear['days'] {
  const start = rental.start_date || null
  const end = rental.end_date || start
  const shoot_start = shiftIsoDate(start, prep_days)
  const shoot_end = shiftIsoDate(end, -return_days)
  return dayNumber(shoot_start) <= dayNumber(shoot_end)
    ? { shoot_start, shoot_end, prep_days, return_days }
    : { shoot_start: start, shoot_end: end, prep_days: 0, return_days: 0 }
}

const isLent = ({ item_status }: GearRequestItem) => item_status !== 'declined'

/** What the requester doesn't know yet of an agreed rental; null where the request says the same. */
export function changedLoanOf(request: GearRequest, rental: RentalTransaction): AgreedGear | null {
  const { gear_request_items: known = [], requester_user_id, source } = request
  if (!isAgreed(request) || !requester_user_id || source === 'public') return null
  const days = daysOf(request, rental)
  const items = billOf(rental).lines.map((line) => ({
    id: known.find(({ id }) => lineIdOf(request, id) === line.id)?.id ?? line.id,
    label: line.name,
    gearId: line.gear_id ?? null,
    quantity: Math.max(1, Math.ceil(Number(line.quantity)) || 1),
    finalDailyRate: line.unitPrice,
    totalPrice: line.total,
  }))
  const isKnown =
    days.shoot_start === request.shoot_start &&
    days.shoot_end === (request.shoot_end ?? request.shoot_start) &&
    items.length === known.filter(isLent).length &&
    items.every(({ id, quantity, totalPrice }) =>
      known.some(
        (item) =>
          item.id === id &&
          isLent(item) &&
          item.quantity === quantity &&
          Number(item.total_price) === totalPrice,
      ),
    )
  return isKnown ? null : { days, items }
}
