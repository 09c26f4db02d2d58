import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'
import { dayNumber } from '@common/wallTime'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  billOf,
  type ComparedField,
  chargedTaxRate,
  countUnitsBack,
  diffItemsById,
  type SubrentalBill,
} from '@/data/rental'
import { lineIdOf, linesOf, shiftIsoDate, unitsOf } from './agreedRental'
import type { AgreedGear, GearRequest } from './gearRequest'
import { isAgreed } from './statuses'

/**
 * Days that aren't paid are those of preparation and return, as many of each as were agreed. The request forgets them while
 * the rental is shorter.
 */
function daysOf(request: GearRequest, rental: RentalTransaction, paidDays: number): AgreedGear['days'] {
  const start = rental.start_date || null
  const end = rental.end_date || start
  const free = Math.max(0, dayNumber(end) - dayNumber(start) + 1 - paidDays || 0)
  const { before = request.prep_days, days = 0, count = 0 } = rental.charged_days?.agreed ?? {}
  const after = Math.max(request.return_days, days - count - before)
  const prep_days = Math.min(before, free)
  const return_days = Math.min(after, free - prep_days)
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

/** What the request says of each thing that comes. */
const knownLinesOf = (request: GearRequest) =>
  linesOf(request).map(({ id, name, quantity, total, returned = 0 }) => ({
    id,
    label: name,
    quantity: unitsOf(quantity),
    total: Number(total ?? 0),
    returned: returned ?? 0,
  }))

/** Somebody without an account has asked for the set, and knows its parts by its name alone. */
const labelOf = (request: GearRequest, { name, _gearSetName: set }: SubrentalBill['lines'][number]) =>
  request.source === 'public' && set ? `${set}: ${name}` : name

const told: readonly ComparedField[] = ['name', 'quantity', 'price', 'discount']

/** A public request has sets, and a rental their things: until something is told, only the rental says what has changed. */
function isAsAccepted({ items, itemsSnapshotAtConfirmed }: RentalTransaction): boolean {
  const { added, removed, modified } = diffItemsById(itemsSnapshotAtConfirmed, items)
  return (
    !added.length &&
    !removed.length &&
    !modified.some(({ fields }) => fields.some((field) => told.includes(field)))
  )
}

/** What whoever has asked doesn't know yet of an agreed rental; null where the request says the same. */
export function changedLoanOf(request: GearRequest, rental: RentalTransaction): AgreedGear | null {
  if (!isAgreed(request)) return null
  const known = knownLinesOf(request)
  const declined = request.gear_request_items ?? []
  const idOf = (lineId: string) =>
    [...known, ...declined].find(({ id }) => id === lineId || lineIdOf(request, id) === lineId)?.id ?? lineId
  const bill = billOf(rental)
  const days = daysOf(request, rental, bill.days)
  const returned = countUnitsBack(rental)
  const totals = totalsOf(bill)
  const items = bill.lines.map((line, index) => {
    const quantity = Math.max(1, Math.ceil(Number(line.quantity)) || 1)
    const totalPrice = totals[index] ?? 0
    const id = idOf(line.id)
    return {
      id,
      // Something else may come in its place, under another name.
      label: labelOf(request, line) || (known.find((one) => one.id === id)?.label ?? ''),
      gearId: line.gear_id ?? null,
      quantity,
      // As it comes to that total, less a discount.
      finalDailyRate: roundMoney(totalPrice / (quantity * Math.max(1, bill.days))),
      totalPrice,
      returned: returned.get(line.id) ?? 0,
    }
  })
  const isPublic = request.source === 'public'
  const isSameGear =
    isPublic && !request.changed_at
      ? isAsAccepted(rental) && bill.subtotal === roundMoney(known.reduce((sum, { total }) => sum + total, 0))
      : items.length === known.length &&
        items.every((item) =>
          known.some(
            ({ id, label, quantity, total }) =>
              id === item.id &&
              label === item.label &&
              quantity === item.quantity &&
              total === item.totalPrice,
          ),
        )
  const taxRate = chargedTaxRate(rental)
  const isKnown =
    isSameGear &&
    (!isPublic || Number(request.tax_rate ?? taxRate) === taxRate) &&
    days.shoot_start === request.shoot_start &&
    days.shoot_end === (request.shoot_end ?? request.shoot_start) &&
    items.every((item) => (known.find(({ id }) => id === item.id)?.returned ?? 0) === item.returned)
  return isKnown ? null : { days, items, ...(isPublic && { taxRate }) }
}
