import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { amountOf, isGiven, sumOf } from '@/data/budget'
import { isOwnedGearDeleted } from '@/data/owned-gear'
import { isLiveProject } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { isAccepted, netOf } from '@/data/rental'
import { getUserCurrency } from '@/shared/utils/currency'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { ownedItemsIn } from './gearProjectIndex'

const usingEvents = ['rental_out', 'project_use', 'maintenance'] as const
type UseType = (typeof usingEvents)[number]
type UseSource = 'timeline' | 'subrental' | 'project'

/** Days ("YYYY-MM-DD") on which an owned item was in use, both included. */
export interface UsagePeriod {
  start: string
  end: string
  source: UseSource
  type: UseType
  revenue: number
  cost: number
}

export interface UsageSources {
  timelineEvents?: readonly OwnedGearTimelineEvent[]
  rentalTransactions?: readonly RentalTransaction[]
  projects?: readonly Project[]
}

const dayOf = (value: string | null | undefined) => (value ?? '').slice(0, 10)

const gearOf = (line: RentalTransactionItem) => line.gear_id || line.ownedGearId || line.owned_gear_id || ''

/** Nobody knows at what rate other currencies were changed: no sum holds them. */
export const isInOwnCurrency = ({ currency }: RentalTransaction): boolean =>
  (currency || 'EUR') === getUserCurrency()

/** What a sub-rental brings without its VAT, as quotes count: the tax office gets that. */
export function incomeOf(rental: RentalTransaction): number {
  const { subtotal, total_amount, revenue } = rental
  if (!isInOwnCurrency(rental)) return 0
  // Early records have this sum alone.
  return isGiven(revenue) && !isGiven(subtotal) && !isGiven(total_amount) ? amountOf(revenue) : netOf(rental)
}

/** Which part of a sub-rental's price is that of each owned item, as its lines make it up. */
export function gearSharesOf(rental: RentalTransaction): ReadonlyMap<string, number> {
  const single = rental.owned_gear_id || rental.ownedGearItemId
  if (single && !rental.items?.length) return new Map([[single, 1]])
  const lines = (rental.items ?? []).map((line) => {
    const units = isGiven(line.quantity) ? Math.max(0, amountOf(line.quantity)) : 1
    const discount = Math.min(100, Math.max(0, amountOf(line.discount)))
    return {
      gearId: gearOf(line),
      units,
      price: Math.max(0, amountOf(line.price)) * units * (1 - discount / 100),
    }
  })
  // Where no line has a price, all units count alike.
  const weight = lines.some(({ price }) => price > 0) ? 'price' : 'units'
  const whole = sumOf(lines.map((line) => line[weight]))
  const shares = new Map<string, number>()
  for (const line of lines) {
    if (line.gearId) shares.set(line.gearId, (shares.get(line.gearId) ?? 0) + (whole && line[weight] / whole))
  }
  return shares
}

/** What each owned item of a sub-rental earns. */
function sharesOf(rental: RentalTransaction): Map<string, number> {
  const total = incomeOf(rental)
  return new Map([...gearSharesOf(rental)].map(([gearId, share]) => [gearId, total * share]))
}

/** An offer that nobody has accepted is no rental, and earns nothing. Older records don't say how far they are. */
const countsAlone = ({ linked_project_id, deleted, status }: RentalTransaction) =>
  !linked_project_id && !deleted && (!status || isAccepted(status))

/** What one item has earned in a sub-rental. For an own project the project pays. */
export const earnedWith = (rental: RentalTransaction, gearId: string): number =>
  countsAlone(rental) ? roundMoney(sharesOf(rental).get(gearId) ?? 0) : 0

/** What sub-rentals have earned with things that are none of these items. */
export const incomeWithoutItem = (
  rentals: readonly RentalTransaction[],
  owned: ReadonlySet<string>,
): number =>
  roundMoney(
    rentals
      .filter((rental) => countsAlone(rental) && (rental.start_date || rental.startDate))
      .reduce((sum, rental) => {
        const known = [...sharesOf(rental)].map(([id, share]) => (owned.has(id) ? share : 0))
        return sum + incomeOf(rental) - sumOf(known)
      }, 0),
  )

/** The periods of all owned items, by their ids. */
function indexUsage(
  { timelineEvents = [], rentalTransactions = [], projects = [] }: UsageSources,
  now: Date,
): ReadonlyMap<string, UsagePeriod[]> {
  const today = toIsoDay(now)
  const index = new Map<string, UsagePeriod[]>()
  const add = (gearId: string, period: UsagePeriod) => {
    if (Number.isNaN(dayNumber(period.start)) || Number.isNaN(dayNumber(period.end))) return
    const periods = index.get(gearId)
    if (periods) periods.push(period)
    else index.set(gearId, [period])
  }
  for (const event of timelineEvents) {
    const type = usingEvents.find((known) => known === event.event_type)
    if (!type || !event.owned_gear_id || !event.start_date) continue
    add(event.owned_gear_id, {
      start: dayOf(event.start_date),
      end: dayOf(event.end_date) || today,
      source: 'timeline',
      type,
      revenue: amountOf(event.revenue),
      cost: amountOf(event.cost),
    })
  }
  for (const rental of rentalTransactions) {
    const start = dayOf(rental.start_date || rental.startDate)
    if (!start || !countsAlone(rental)) continue
    const end = dayOf(rental.end_date || rental.endDate) || today
    for (const [gearId, revenue] of sharesOf(rental))
      add(gearId, { start, end, source: 'subrental', type: 'rental_out', revenue, cost: 0 })
  }
  for (const project of projects.filter(isLiveProject)) {
    const periods = (project.shootSchedule?.shootingPeriods ?? []).filter(({ start }) => start)
    if (!periods.length) continue
    for (const gearId of ownedItemsIn(project)) {
      for (const { start, end } of periods)
        add(gearId, { start, end: end || start, source: 'project', type: 'project_use', revenue: 0, cost: 0 })
    }
  }
  return index
}

export const collectUsagePeriods = (gearId: string, sources: UsageSources, now = new Date()): UsagePeriod[] =>
  indexUsage(sources, now).get(gearId) ?? []

export interface GearUtilization {
  usedDays: number
  totalDays: number
  /** The used days in percent of all days. */
  utilizationRate: number
  totalRevenue: number
  totalCost: number
  periodCount: number
  sourceBreakdown: Record<UseSource, number>
}

interface Span {
  first: number
  last: number
}

const spanOf = ({ start, end }: UsagePeriod): Span => ({ first: dayNumber(start), last: dayNumber(end) })

/** How many days several spans cover; a day of two spans counts once. */
export function countDays(spans: readonly Span[]): number {
  let count = 0
  let covered = Number.NEGATIVE_INFINITY
  for (const { first, last } of spans.toSorted((a, b) => a.first - b.first)) {
    count += Math.max(0, last - Math.max(first, covered + 1) + 1)
    covered = Math.max(covered, last)
  }
  return count
}

interface Window {
  /** "YYYY-MM-DD" */
  startDate?: string
  endDate?: string
  purchaseDate?: string
}

const unused: GearUtilization = {
  usedDays: 0,
  totalDays: 0,
  utilizationRate: 0,
  totalRevenue: 0,
  totalCost: 0,
  periodCount: 0,
  sourceBreakdown: { timeline: 0, subrental: 0, project: 0 },
}

export function utilizationOf(
  periods: readonly UsagePeriod[],
  { startDate, endDate, purchaseDate }: Window,
  now: Date,
): GearUtilization {
  if (!periods.length) return unused
  const spans = periods.map(spanOf)
  const today = dayNumber(toIsoDay(now))
  const hasRange = Boolean(startDate && endDate)
  const bought = dayNumber(dayOf(purchaseDate))
  const first = hasRange
    ? dayNumber(dayOf(startDate))
    : Number.isNaN(bought)
      ? Math.min(...spans.map((span) => span.first))
      : bought
  const last = hasRange ? dayNumber(dayOf(endDate)) : today
  const totalDays = Math.max(1, last - first + 1)
  const inWindow = spans
    .map((span) => ({ first: Math.max(span.first, first), last: Math.min(span.last, last) }))
    .filter((span) => span.last >= span.first)
  const usedDays = Math.min(totalDays, countDays(inWindow))
  const sourceBreakdown = { timeline: 0, subrental: 0, project: 0 }
  periods.forEach(({ source }, index) => {
    const span = spans[index] as Span
    sourceBreakdown[source] += Math.max(1, span.last - span.first + 1)
  })
  return {
    usedDays,
    totalDays,
    utilizationRate: Math.min(100, roundMoney((usedDays / totalDays) * 100)),
    totalRevenue: roundMoney(sumOf(periods.map(({ revenue }) => revenue))),
    totalCost: roundMoney(sumOf(periods.map(({ cost }) => cost))),
    periodCount: periods.length,
    sourceBreakdown,
  }
}

export const computeGearUtilization = (
  gearId: string,
  sources: UsageSources,
  window: Window = {},
  now = new Date(),
): GearUtilization => utilizationOf(collectUsagePeriods(gearId, sources, now), window, now)

type NamedGear = OwnedGearItem & { brand?: string; purchaseDate?: string }

const nameOf = ({ label, name, brand, manufacturer, model }: NamedGear): string =>
  label || name || [brand || manufacturer, model].filter(Boolean).join(' ').trim() || 'Unknown'

export interface FleetItem extends GearUtilization {
  id: string
  name: string
  item: OwnedGearItem
  periods: readonly UsagePeriod[]
}

/** How much all owned gear is in use, the busiest first. */
export function computeFleetUtilization(
  ownedGear: readonly OwnedGearItem[],
  sources: UsageSources,
  now = new Date(),
) {
  const index = indexUsage(sources, now)
  const items = ownedGear
    .filter((item) => !isOwnedGearDeleted(item))
    .map((item): FleetItem => {
      const periods = index.get(item.id) ?? []
      const purchaseDate = item.purchase_date || (item as NamedGear).purchaseDate
      return {
        id: item.id,
        name: nameOf(item),
        item,
        periods,
        ...utilizationOf(periods, { purchaseDate }, now),
      }
    })
    .sort((a, b) => b.utilizationRate - a.utilizationRate)
  const activeItems = items.filter(({ usedDays }) => usedDays > 0).length
  const rates = sumOf(items.map(({ utilizationRate }) => utilizationRate))
  return {
    items,
    fleet: {
      avgUtilization: items.length ? roundMoney(rates / items.length) : 0,
      totalRevenue: roundMoney(sumOf(items.map(({ totalRevenue }) => totalRevenue))),
      totalCost: roundMoney(sumOf(items.map(({ totalCost }) => totalCost))),
      activeItems,
      idleItems: items.length - activeItems,
    },
  }
}
