import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'
import { dayNumber } from '@common/wallTime'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { billOf, getReturnedQuantities, type SubrentalBill } from '@/data/rental'
import { lineIdOf, shiftIsoDate } from './agreedRental'
import type { AgreedGear, GearRequest, GearRequestItem } from './gearRequest'
import { isAgreed } from './statuses'

/** Days that aren't paid are those of preparation and return, as many of each as were agreed. */
function daysOf(request: GearRequest, rental: RentalTransaction, paidDays: number): AgreedGear['days'] {
  const start = rental.start_date || null
  const end = rental.end_date || start
  const free = Math.max(0, dayNumber(end) - dayNumber(start) + 1 - paidDays || 0)
  const prep_days = Math.min(request.prep_days, free)
  const return_days = Math.min(request.return_days, free - prep_days)
  return {
    shoot_start: shiftIsoDate(start, prep_days),
    shoot_end: shiftIsoDate(end, -return_days),
    prep_days,
    return_days,
  }
}

/** What the lines cost together is what the owner charges, also where somebody has set another price for all of them. */
function totalsOf({ lines, difference, subtotal }: SubrentalBill): number[] {
  if (!difference) return lines.map(({ total }) => total)
  const whole = lines.reduce((sum, { total }) => sum + total, 0)
  return allocateCentsLargestRemainder(
    lines.map(({ total }) => ({
      key: '',
      value: whole ? (subtotal * total) / whole : subtotal / lines.length,
    })),
  )
}

const isLent = ({ item_status }: GearRequestItem) => item_status !== 'declined'

/** What the requester doesn't know yet of an agreed rental; null where the request says the same. */
export function changedLoanOf(request: GearRequest, rental: RentalTransaction): AgreedGear | null {
  const { gear_request_items: known = [], requester_user_id, source } = request
  if (!isAgreed(request) || !requester_user_id || source === 'public') return null
  const bill = billOf(rental)
  const days = daysOf(request, rental, bill.days)
  const returned = getReturnedQuantities(rental)
  const totals = totalsOf(bill)
  const items = bill.lines.map((line, index) => {
    const quantity = Math.max(1, Math.ceil(Number(line.quantity)) || 1)
    const totalPrice = totals[index] ?? 0
    return {
      id: known.find(({ id }) => lineIdOf(request, id) === line.id)?.id ?? line.id,
      label: line.name,
      gearId: line.gear_id ?? null,
      quantity,
      // As it comes to that total, less a discount.
      finalDailyRate: roundMoney(totalPrice / (quantity * Math.max(1, bill.days))),
      totalPrice,
      returned: returned.get(line.id) ?? 0,
    }
  })
  const isKnown =
    days.shoot_start === request.shoot_start &&
    days.shoot_end === (request.shoot_end ?? request.shoot_start) &&
    items.length === known.filter(isLent).length &&
    items.every(({ id, quantity, totalPrice, returned }) =>
      known.some(
        (item) =>
          item.id === id &&
          isLent(item) &&
          item.quantity === quantity &&
          (item.returned ?? 0) === returned &&
          Number(item.total_price) === totalPrice,
      ),
    )
  return isKnown ? null : { days, items }
}
