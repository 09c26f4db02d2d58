/*
 * Adds up what a list of items loses in value in one year. `reasonToSkip` decides first whether an
 * item takes part; the others become rows, and the totals are drawn from those by method. The
 * inputs come from `afaInputsFromGear`, so prices are per unit while amounts are for the whole
 * item.
 */
import { roundMoney } from '@common/money'
import { monthOf } from '@/data/owned-gear'
import { type AfaItem, afaInputsFromGear } from './afaItem'
import { type AfaMethod, type AfaStatus, computeUnitAfaForYear, methodOf, type UnitAfa } from './unitAfa'

export type ItemAfa = AfaMethod & {
  id: string
  name: string
  /** The price of one unit. */
  base: number
  quantity: number
  amount: number
  status: AfaStatus
}

/**
 * Without a label, the first six characters of the id stand in: "a1b2c3d4" gives "Item a1b2c3".
 */
const nameOf = ({ id = '', label }: AfaItem) => label || `Item ${id.slice(0, 6)}`

/**
 * The units may differ, so the order decides. With an amount, one unit in its last year makes the
 * whole item "final". Without one, a single unit that is still to start makes it "not-yet", even
 * if the others are used up.
 */
function statusOf(units: readonly UnitAfa[], amount: number, { method }: AfaMethod): AfaStatus {
  const has = (status: AfaStatus) => units.some((unit) => unit.status === status)
  if (amount > 0) return method === 'gwg' ? 'gwg' : has('final') ? 'final' : 'active'
  if (has('not-yet')) return 'not-yet'
  return method === 'gwg' ? 'written-off' : 'depreciated'
}

/** All units, each from its own date on. */
export function computeItemAfaForYear(item: AfaItem, year: number): ItemAfa {
  const { base, usefulLifeYears, quantity, dates } = afaInputsFromGear(item)
  const units = dates.map((date) => computeUnitAfaForYear(base, usefulLifeYears, date, year))
  const amount = roundMoney(units.reduce((sum, unit) => sum + unit.amount, 0))
  const method = methodOf(base)
  return {
    id: item.id ?? '',
    name: nameOf(item),
    base,
    quantity,
    ...method,
    amount,
    status: statusOf(units, amount, method),
  }
}

/**
 * Answers the first reason that applies, or null. A price of zero or less counts as none. Looking
 * at the first date is enough, as `afaInputsFromGear` fills it whenever it knows a day.
 */
function reasonToSkip(item: AfaItem): string | null {
  const { base, method, dates } = afaInputsFromGear(item)
  if (method === 'none') return 'depreciation method is "none"'
  if (!(base > 0)) return 'no purchase price'
  return Number.isNaN(monthOf(dates[0] ?? '')) ? 'no purchase date' : null
}

/** Whether an item stands in the books at all. */
export const isDepreciated = (item: AfaItem): boolean => reasonToSkip(item) === null

export function computeAfaReport(items: readonly AfaItem[], year: number) {
  const rows: ItemAfa[] = []
  const skipped: { id: string; name: string; reason: string }[] = []
  for (const item of items) {
    const reason = reasonToSkip(item)
    if (reason) skipped.push({ id: item.id ?? '', name: nameOf(item), reason })
    else rows.push(computeItemAfaForYear(item, year))
  }
  const sumOf = (wanted: AfaMethod['method']) =>
    roundMoney(rows.reduce((sum, { method, amount }) => sum + (method === wanted ? amount : 0), 0))
  const linear = sumOf('linear')
  const gwg = sumOf('gwg')
  // Added from the rounded parts, so that it agrees with the two sums beside it.
  const total = roundMoney(linear + gwg)
  const totals = { linear, gwg, total, itemCount: rows.length, skippedCount: skipped.length }
  return { rows, skipped, totals }
}
