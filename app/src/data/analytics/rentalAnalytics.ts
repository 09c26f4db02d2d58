/*
 * Turns projects and sub-rentals into figures on rented gear: spend by period, house and category,
 * what comes next, an estimate, income against spend, and how punctually houses deliver. Project
 * figures start from `countedProjects` and take costs from `rentalSpendOf` or `rentalCostsIn`.
 * Figures by date put a project's whole spend on one day, its `referenceDate`, instead of
 * spreading it over the rental. `estimateRentalSpend` builds on the sums by period and the
 * upcoming list, and `rateProviderReliability` takes orders of the shape that `listOrdersOfHouse`
 * returns.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber, monthNumber, toDay, toMonth } from '@common/wallTime'
import { amountOf, isGiven, sumOf } from '@/data/budget'
import { rentalPeriodOf, resolveProviderDisplayName } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { lateKeyOf } from '@/data/rental-houses'
import { translate } from '@/i18n'
import { sameDayOf } from '@/shared/utils/calendarDays'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { incomeOf, isInOwnCurrency } from './gearUtilizationService'
import {
  countedProjects,
  countProjectRentalDays,
  type HousesWithTerms,
  referenceDate,
  rentalCostsIn,
  rentalSpendOf,
} from './projectRental'

/**
 * A missing end leaves that side open.
 */
export interface DateRange {
  /** "YYYY-MM-DD", both included. */
  startDate?: string
  endDate?: string
}

export function computeRentalSpendOverview(
  projects: readonly Project[],
  { startDate, endDate }: DateRange = {},
  rentalHouses?: HousesWithTerms,
) {
  const rented = countedProjects(projects).filter((project) => {
    // Without a range the date isn't looked at, so undated projects count too. With one they drop
    // out: an empty day fails `>= startDate`, but as text it would pass `<= endDate`, hence the
    // extra check for a day.
    const day = startDate || endDate ? referenceDate(project) : ''
    if ((startDate && !(day >= startDate)) || (endDate && !(day && day <= endDate))) return false
    return rentalSpendOf(project, rentalHouses) > 0
  })
  const totalSpend = sumOf(rented.map((project) => rentalSpendOf(project, rentalHouses)))
  const totalDays = sumOf(rented.map(countProjectRentalDays))
  // Averages are per project with rental costs, not per assignment. They are 0 when there is none,
  // where a division would give NaN.
  const rentalCount = rented.length
  return {
    totalSpend,
    rentalCount,
    averageSpend: rentalCount ? totalSpend / rentalCount : 0,
    averageDuration: rentalCount ? totalDays / rentalCount : 0,
    totalDays,
  }
}

export interface HouseSpend {
  name: string
  spend: number
  /** How many rows of gear lists it supplies. */
  count: number
}

/** Houses are called as their own records are now. */
export function getTopRentalHouses(
  projects: readonly Project[],
  limit = 5,
  rentalHouses?: HousesWithTerms,
): HouseSpend[] {
  // Keyed by the resolved name, so assignments that resolve to the same name are added up as one
  // house.
  const houses = new Map<string, HouseSpend>()
  for (const project of countedProjects(projects)) {
    // The translator returns an empty text, so a label that came from it would be skipped below
    // and not listed as a house.
    const context = { project, ...(rentalHouses && { rentalHouses }), t: () => '' }
    for (const { assignment, cost } of rentalCostsIn(project, rentalHouses)) {
      const name = resolveProviderDisplayName(assignment, context)
      if (!name) continue
      const house = houses.get(name) ?? { name, spend: 0, count: 0 }
      house.spend += cost
      house.count += 1
      houses.set(name, house)
    }
  }
  // The sort is stable: houses with equal spend keep the order in which they were first met.
  return [...houses.values()].sort((a, b) => b.spend - a.spend).slice(0, limit)
}

export interface UpcomingRental {
  id: string
  name: string
  startDate: string
  endDate: string
  spend: number
  daysUntil: number
}

/** What begins from tomorrow on. */
export function listUpcomingRentals(
  projects: readonly Project[],
  days = 30,
  now = new Date(),
  rentalHouses?: HousesWithTerms,
): UpcomingRental[] {
  // Counted in whole days: with a limit of 30, on 1 June at any hour, starts from 2 June to 1 July
  // are listed.
  const today = dayNumber(toIsoDay(now))
  return countedProjects(projects)
    .map((project) => {
      const spend = rentalSpendOf(project, rentalHouses)
      const { rental_start_date: typed, rental_end_date: endDate = '' } = project
      // A typed start date wins and goes with the typed end, even if nothing is spent yet. The
      // period is worked out only for a project that has rental costs but no typed start.
      const period = typed || !spend ? { start: typed ?? '', end: endDate } : rentalPeriodOf(project)
      return {
        id: project.id,
        name: project.name || translate('project.untitled', 'Untitled project'),
        startDate: period.start,
        endDate: period.end,
        spend,
        daysUntil: dayNumber(period.start) - today,
      }
    })
    .filter(({ daysUntil }) => daysUntil > 0 && daysUntil <= days)
    .sort((a, b) => a.daysUntil - b.daysUntil)
}

/** Sub-rentals to others; those for the user's own projects are neither income nor rentals. */
const standAlone = (transactions: readonly RentalTransaction[]) =>
  transactions.filter(({ linked_project_id, deleted }) => !linked_project_id && !deleted)

export function getSubRentalSummary(transactions: readonly RentalTransaction[], now = new Date()) {
  const all = standAlone(transactions)
  // Cancelled rentals bring no income and owe nothing, but `totalTransactions` still counts them,
  // as it reads `all`.
  const booked = all.filter(({ status }) => status !== 'cancelled')
  const today = toIsoDay(now)
  // The end date is cut to its day, so a rental that ends today is still running. One without an
  // end date isn't counted.
  const isRunning = ({ status, end_date }: RentalTransaction) =>
    status === 'active' && !!end_date && end_date.slice(0, 10) >= today
  // What is open is cut at 0 for each rental before summing, so one that was overpaid doesn't hide
  // another's debt: 80 open and 50 overpaid give 80, not 30.
  return {
    totalIncome: sumOf(booked.map(({ total_amount }) => total_amount)),
    activeRentals: all.filter(isRunning).length,
    outstandingPayments: sumOf(
      booked.map(({ final_total, amount_paid }) =>
        Math.max(0, amountOf(final_total) - amountOf(amount_paid)),
      ),
    ),
    totalTransactions: all.length,
  }
}

/** The months ("YYYY-MM") from one day to another. */
export function monthsBetween(start: string, end: string): string[] {
  const first = monthNumber(start)
  // Both end months count: "2025-11-20" to "2026-01-03" gives three. An end before the start gives
  // an empty list, and `|| 0` does the same for NaN.
  const length = Math.max(0, monthNumber(end) - first + 1) || 0
  return Array.from({ length }, (_, index) => toMonth(first + index))
}

export function getRentalSpendByPeriod(
  projects: readonly Project[],
  start: string,
  end: string,
  rentalHouses?: HousesWithTerms,
) {
  // Days are checked before grouping, so the first and the last month hold only what falls inside
  // the range. Undated projects are left out.
  const dated = countedProjects(projects).filter((project) => {
    const day = referenceDate(project)
    return day && day >= start && day <= end
  })
  const byMonth = groupBy(dated, (project) => referenceDate(project).slice(0, 7))
  // Goes through the months and not the groups, so that a month without rentals appears with 0.
  return monthsBetween(start, end).map((month) => {
    const inMonth = byMonth.get(month) ?? []
    const spend = sumOf(inMonth.map((project) => rentalSpendOf(project, rentalHouses)))
    return { month, spend, count: inMonth.length }
  })
}

/** What rented gear costs in each category or card of the gear lists, the most first. */
export function getRentalSpendByCategory(
  projects: readonly Project[],
  rentalHouses?: HousesWithTerms,
  nameOf = (category: string) => category,
): Pick<HouseSpend, 'name' | 'spend'>[] {
  const costs = countedProjects(projects).flatMap((project) => rentalCostsIn(project, rentalHouses))
  // Grouped by what `nameOf` returns, so categories that get the same name become one row. A row
  // whose sum rounds to 0 is dropped.
  return [...groupBy(costs, ({ category }) => nameOf(category))]
    .map(([name, some]) => ({ name, spend: roundMoney(sumOf(some.map(({ cost }) => cost))) }))
    .filter(({ spend }) => spend > 0)
    .sort((a, b) => b.spend - a.spend)
}

/**
 * What rented gear may cost in the next 90 days: as much as in the cheapest and the most expensive three months in a
 * row of the last six, and never less than what is agreed already. Null where nothing tells.
 */
export function estimateRentalSpend(
  projects: readonly Project[],
  rentalHouses?: HousesWithTerms,
  now = new Date(),
) {
  const today = dayNumber(toIsoDay(now))
  // Up to today: whole months would leave out what began in this one, which is no longer among what comes.
  const quarters = [3, 2, 1, 0].map((months) => {
    // The four windows overlap, each a month later than the one before. On 15 June the first runs
    // from 16 December to 15 March and the last from 16 March to 15 June; the + 1 keeps those two
    // from sharing a day.
    const start = toDay(sameDayOf(today, -months - 3) + 1)
    const end = toDay(sameDayOf(today, -months))
    return sumOf(getRentalSpendByPeriod(projects, start, end, rentalHouses).map(({ spend }) => spend))
  })
  const agreed = sumOf(listUpcomingRentals(projects, 90, now, rentalHouses).map(({ spend }) => spend))
  // With quarters of 900, 400, 0 and 300 and 250 agreed, the result is 250 to 900. Agreed rentals
  // lift the low end from 0 and would lift the high end too if they came to more than 900.
  const high = Math.max(agreed, ...quarters)
  return high > 0 ? { low: Math.max(agreed, Math.min(...quarters)), high, agreed } : null
}

export function getNetRevenue(
  projects: readonly Project[] = [],
  rentalTransactions: readonly RentalTransaction[] = [],
  rentalHouses?: HousesWithTerms,
) {
  // Spend and income are brought to one shape, each with the other side at 0, so that `totalsOf`
  // can add them up together.
  const spent = countedProjects(projects).map((project) => ({
    day: referenceDate(project),
    spend: rentalSpendOf(project, rentalHouses),
    income: 0,
  }))
  // Income in another currency is left out, since nothing here converts it.
  const earned = standAlone(rentalTransactions)
    .filter((rental) => rental.status !== 'cancelled' && isInOwnCurrency(rental))
    .map((rental) => ({
      day: rental.start_date || rental.startDate || rental.created_at || '',
      spend: 0,
      income: incomeOf(rental), // as what rented gear costs: without VAT
    }))
  // Entries with neither spend nor income are dropped, so a month appears only when it has one of
  // them.
  const all = [...spent, ...earned].filter(({ spend, income }) => spend > 0 || income > 0)
  // `net` is rounded from the exact difference, so it can be a cent off the rounded figures beside
  // it.
  const totalsOf = (entries: typeof all) => {
    const spend = sumOf(entries.map((entry) => entry.spend))
    const income = sumOf(entries.map((entry) => entry.income))
    return { spend: roundMoney(spend), income: roundMoney(income), net: roundMoney(income - spend) }
  }
  // An entry without a day counts in the totals but in no month.
  const months = groupBy(
    all.filter(({ day }) => day),
    ({ day }) => day.slice(0, 7),
  )
  const { spend, income, net } = totalsOf(all)
  return {
    totalSpend: spend,
    totalIncome: income,
    netRevenue: net,
    byMonth: [...months]
      .map(([month, entries]) => ({ month, ...totalsOf(entries) }))
      .sort((a, b) => a.month.localeCompare(b.month)),
  }
}

/** A delivery by a rental house. */
export interface RentalOrder {
  /**
   * When an order is rated, `rentalHouseId` goes before `providerId`, and `totalCost` before
   * `amount`.
   */
  rentalHouseId?: string
  providerId?: string
  totalCost?: number
  amount?: number
  /** 0 or less is on time. */
  deliveryLateDays?: number
}

/** A project counts as soon as its gear was to be picked up at the house. */
export function listOrdersOfHouse(
  { id, late_days = {} }: UserRentalHouse,
  projects: readonly Project[],
  rentalHouses?: HousesWithTerms,
  now = new Date(),
): RentalOrder[] {
  return countedProjects(projects).flatMap((project) => {
    const { pickupAt } = project.providerPickupAppointments?.[id] ?? {}
    // The comparison is negated so that an unreadable date, which parses to NaN, is refused like
    // one still to come.
    if (!pickupAt || !(Date.parse(pickupAt) <= now.getTime())) return []
    // A row belongs to the first house in its list, so one with several ids isn't counted once for
    // each of them.
    const rows = rentalCostsIn(project, rentalHouses).filter(
      ({ assignment }) => assignment.rentalHouseIds?.[0] === id,
    )
    if (!rows.length) return []
    // Where the house has no late days noted for this project, the order counts as on time.
    return {
      rentalHouseId: id,
      totalCost: sumOf(rows.map(({ cost }) => cost)),
      deliveryLateDays: late_days[lateKeyOf(project.id)] ?? 0,
    }
  })
}

export function rateProviderReliability(
  orders: readonly RentalOrder[],
  providers: readonly { id: string; name?: string }[],
) {
  // The types promise lists, but at run time anything else gives an empty result instead of an
  // error.
  if (!Array.isArray(orders) || !Array.isArray(providers)) return []
  const names = new Map(providers.map(({ id, name }) => [id, name]))
  const byHouse = groupBy(
    orders as RentalOrder[],
    ({ rentalHouseId, providerId }) => rentalHouseId || providerId || '',
  )
  // Orders with neither id share the empty key and would otherwise be rated together as if they
  // were one house.
  byHouse.delete('')
  return [...byHouse]
    .map(([id, own]) => {
      const onTime = own.filter(({ deliveryLateDays }) => amountOf(deliveryLateDays) <= 0).length
      const cost = sumOf(own.map(({ totalCost, amount }) => (isGiven(totalCost) ? totalCost : amount)))
      // Seven of eight on time is 87.5, rounded to 88, and gives a rating of 4.4 out of 5. Ratings
      // are coarser than percentages, so the sort settles equal ratings by the percentage. `own`
      // is never empty, as a group begins with an order.
      const reliability = Math.round((onTime / own.length) * 100)
      return {
        id,
        name: names.get(id) || id,
        orders: own.length,
        reliability,
        avgSpend: Math.round(cost / own.length),
        rating: Math.min(5, roundMoney(reliability / 20, 1)),
      }
    })
    .sort((a, b) => b.rating - a.rating || b.reliability - a.reliability)
}
