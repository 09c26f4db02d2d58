import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { amountOf, sumOf } from '@/data/budget'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import {
  collectUsagePeriods,
  computeFleetUtilization,
  countDays,
  type FleetItem,
  type UsageSources,
} from './gearUtilizationService'

/** What an owned item cost, and what it has earned since. */
export interface RoiItem {
  id: string
  name: string
  totalCost: number
  totalRevenue: number
  utilizationPercent: number
  totalDaysRented: number
  /** What it has earned on each day since it was bought, on average. */
  incomeADay: number
  /** The profit in percent of what the item cost. */
  roi: number
  hasBrokenEven: boolean
  /** Days until it has paid for itself if it goes on like this; infinite if it never does. */
  breakEvenDays: number
}

const returnOn = (revenue: number, invested: number): number =>
  invested > 0 ? roundMoney(((revenue - invested) / invested) * 100) : 0

/** The price of all units of an item together. */
const priceOf = (item: OwnedGearItem): number =>
  roundMoney(amountOf(item.purchase_price) * amountOf(item.quantity_total ?? item.quantity ?? 1))

function roiOf({ id, name, item, periods, totalRevenue, totalDays, utilizationRate }: FleetItem): RoiItem {
  const totalCost = priceOf(item)
  const hasBrokenEven = totalCost > 0 && totalRevenue >= totalCost
  const rented = periods.filter(({ type }) => type === 'rental_out')
  return {
    id,
    name,
    totalCost,
    totalRevenue,
    utilizationPercent: utilizationRate,
    totalDaysRented: countDays(
      rented.map(({ start, end }) => ({ first: dayNumber(start), last: dayNumber(end) })),
    ),
    incomeADay: totalRevenue / Math.max(1, totalDays),
    roi: returnOn(totalRevenue, totalCost),
    hasBrokenEven,
    breakEvenDays: hasBrokenEven
      ? 0
      : totalCost > 0 && totalRevenue > 0
        ? Math.ceil(((totalCost - totalRevenue) * totalDays) / totalRevenue)
        : Number.POSITIVE_INFINITY,
  }
}

/** What an item cost, and what it had earned by the last day of each rental. */
export function computeEarnings(item: OwnedGearItem, sources: UsageSources, now = new Date()) {
  const steps = new Map<number, number>()
  let earned = 0
  const paid = collectUsagePeriods(item.id, sources, now).filter(({ revenue }) => revenue)
  for (const { end, revenue } of paid.toSorted((a, b) => a.end.localeCompare(b.end))) {
    earned += revenue
    steps.set(dayNumber(end), roundMoney(earned))
  }
  return { price: priceOf(item), steps: [...steps].map(([day, sum]) => ({ day, earned: sum })) }
}

type Tried = Pick<RoiItem, 'id' | 'totalCost' | 'totalRevenue' | 'incomeADay'>

interface GearTrial {
  leftOut?: Tried | undefined
  added?: { price: number; incomeADay: number } | undefined
}

const daysUntilPaid = (open: number, incomeADay: number): number => {
  if (open <= 0) return 0
  return incomeADay > 0 ? Math.ceil(open / incomeADay) : Number.POSITIVE_INFINITY
}

/** The figures of own gear as if one item weren't there, or another were bought today. */
export function tryGear(
  items: readonly Tried[],
  totals: { invested: number; earned: number },
  { leftOut, added }: GearTrial,
) {
  const invested = roundMoney(totals.invested - (leftOut?.totalCost ?? 0) + (added?.price ?? 0))
  const earned = roundMoney(totals.earned - (leftOut?.totalRevenue ?? 0))
  const kept = items.filter(({ id }) => id !== leftOut?.id)
  const incomeADay = sumOf(kept.map((item) => item.incomeADay)) + (added?.incomeADay ?? 0)
  return {
    invested,
    earned,
    roi: returnOn(earned, invested),
    /** Days until all of it, or the new item alone, has paid for itself; infinite if it never does. */
    paidIn: daysUntilPaid(invested - earned, incomeADay),
    addedPaidIn: added ? daysUntilPaid(added.price, added.incomeADay) : null,
  }
}

/** Which items have paid for themselves, which are on their way, and which earn nothing. */
const classify = (items: readonly RoiItem[]) => ({
  paidOff: items.filter(({ hasBrokenEven }) => hasBrokenEven),
  earning: items.filter(({ hasBrokenEven, totalRevenue }) => !hasBrokenEven && totalRevenue > 0),
  idle: items.filter(({ hasBrokenEven, totalRevenue }) => !hasBrokenEven && totalRevenue <= 0),
})

export function computeOwnGearROI(
  ownedGear: readonly OwnedGearItem[],
  sources: UsageSources,
  now = new Date(),
) {
  const items = computeFleetUtilization(ownedGear, sources, now)
    .items.map(roiOf)
    .sort((a, b) => b.totalRevenue - a.totalRevenue)
  const totalInvested = roundMoney(sumOf(items.map(({ totalCost }) => totalCost)))
  const totalRevenue = roundMoney(sumOf(items.map((item) => item.totalRevenue)))
  const utilization = sumOf(items.map(({ utilizationPercent }) => utilizationPercent))
  return {
    portfolio: {
      items,
      totals: {
        totalInvested,
        totalRevenue,
        overallROI: returnOn(totalRevenue, totalInvested),
        avgUtilization: items.length ? roundMoney(utilization / items.length) : 0,
      },
    },
    classification: classify(items),
  }
}
