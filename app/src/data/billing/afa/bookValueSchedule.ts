/*
 * Works out what an item is still worth year by year, from its purchase or from values taken over
 * from other books, until nothing is left or it leaves the business. `declineOf` turns an item
 * into a value, a start and a number of months, and `computeBookValueSchedule` walks through the
 * years from there. Several units get a schedule for each purchase date, which `addUp` merges by
 * year. `scheduleOfItem` remembers the result for each item object, and `computeAssetAfaForYear`
 * reads one year out of it.
 */
import { roundMoney } from '@common/money'
import { monthOf } from '@/data/owned-gear'
import type { AssetDisposal } from '@/data/records/fixedAssets'
import { type AfaItem, afaInputsFromGear } from './afaItem'
import { computeUnitAfaForYear, type Decline, methodOf, monthsOf, yearOf, yearOfDay } from './unitAfa'

type AfaStatus = 'not-yet' | 'gwg' | 'active' | 'final' | 'depreciated' | 'disposed'

export interface BookValueRow {
  year: number
  openingBV: number
  afa: number
  /** What is left at the end of the year, or when it left the business. */
  closingRBW: number
  accumulatedAfa: number
  status: AfaStatus
}

export interface BookValueSchedule {
  rows: BookValueRow[]
  acquisitionYear: number | null
  residualAtDisposal: number | null
}

const nothing: BookValueSchedule = { rows: [], acquisitionYear: null, residualAtDisposal: null }

/** What came from other books goes down over the months that its life has left. */
function declineOf({ opening }: AfaItem, base: number, life: number, bought: number): Decline {
  // Months count from the year 0, so `asOfYear * 12` is January of that year. Bought in July 2020
  // for five years and taken over as of 2023, an item has 30 of its 60 months left. Past its life
  // it still gets one month, which avoids dividing by zero and writes off the rest.
  const start = opening ? Math.max(bought, opening.asOfYear * 12) : bought
  const isWrittenOff = methodOf(base).method === 'gwg' && start === bought
  const months = isWrittenOff ? 1 : Math.max(1, bought + monthsOf(life) - start)
  return { value: roundMoney(opening ? opening.restbuchwert : base), start, months }
}

/** The year of a sale counts its months up to that of the sale. */
function declineUpTo(decline: Decline, disposed: number): number {
  // Both the first month and that of the sale count. At 1200 over 60 months, a sale in March of a
  // later year takes 3 × 20 = 60. A sale before the start would give a negative count, hence the
  // floor of zero.
  const from = Math.max(decline.start, yearOf(disposed) * 12)
  return (decline.value / decline.months) * Math.max(0, disposed - from + 1)
}

/** Year by year, until nothing is left of the value or it left the business. */
export function computeBookValueSchedule(item: AfaItem): BookValueSchedule {
  const { base, usefulLifeYears, method, dates } = afaInputsFromGear(item)
  const bought = monthOf(dates[0] ?? '')
  const { opening, disposal } = item
  // With an opening the price may be zero, as the value then comes from the other books.
  if (method === 'none' || Number.isNaN(bought) || !(base > 0 || opening)) return nothing
  const decline = declineOf(item, base, usefulLifeYears, bought)
  const disposed = disposal ? monthOf(disposal.date) : Number.NaN
  const rows: BookValueRow[] = []
  let { value } = decline
  let accumulatedAfa = opening?.accumulatedAfa ?? 0
  // Ends because the last year of the decline takes whatever is left. Without a sale `disposed` is
  // NaN, which makes `isLast` false throughout. Comparing with `>=` also ends the schedule in its
  // first row if the sale lies in an earlier year.
  for (let year = yearOf(decline.start); value > 0; year++) {
    const isLast = year >= yearOf(disposed)
    const afa = isLast
      ? roundMoney(Math.min(value, declineUpTo(decline, disposed)))
      : Math.min(value, computeUnitAfaForYear(decline, year))
    const closingRBW = roundMoney(value - afa)
    accumulatedAfa = roundMoney(accumulatedAfa + afa)
    const usual = methodOf(base).method === 'gwg' ? 'gwg' : closingRBW > 0 ? 'active' : 'final'
    rows.push({
      year,
      openingBV: value,
      afa,
      closingRBW,
      accumulatedAfa,
      status: isLast ? 'disposed' : usual,
    })
    value = closingRBW
    if (isLast) break
  }
  // Zero if the value was used up before the sale; null means that there was no sale.
  const residualAtDisposal = Number.isNaN(disposed) ? null : value
  return { rows, acquisitionYear: yearOf(bought), residualAtDisposal }
}

/**
 * Where units differ in a year, the first status found here wins: one unit still "active" beside a
 * "final" one keeps the sum "active".
 */
const mergedOrder = ['disposed', 'active', 'gwg', 'final'] as const

/** `accumulatedAfa` is what other books had taken before. */
function addUp(units: readonly BookValueSchedule[], accumulatedAfa = 0): BookValueSchedule {
  const years = new Map<number, BookValueRow & { statuses: Set<AfaStatus> }>()
  for (const row of units.flatMap((unit) => unit.rows)) {
    const sum = years.get(row.year)
    // The row is copied, as units with the same date share one schedule. Adding into the original
    // would change the very row that the next unit is about to add.
    if (!sum) years.set(row.year, { ...row, statuses: new Set([row.status]) })
    else {
      for (const field of ['openingBV', 'afa', 'closingRBW'] as const)
        sum[field] = roundMoney(sum[field] + row[field])
      sum.statuses.add(row.status)
    }
  }
  let accumulated = accumulatedAfa
  const rows = [...years.values()]
    .sort((one, other) => one.year - other.year)
    .map(({ statuses, ...row }): BookValueRow => {
      // Counted anew over the merged years, since each unit's own sum starts in its own year. This
      // needs the rows in order of year.
      accumulated = roundMoney(accumulated + row.afa)
      const status = mergedOrder.find((wanted) => statuses.has(wanted)) ?? row.status
      return { ...row, accumulatedAfa: accumulated, status }
    })
  const acquired = units.flatMap(({ acquisitionYear }) => acquisitionYear ?? [])
  const residuals = units.flatMap(({ residualAtDisposal }) => residualAtDisposal ?? [])
  return {
    rows,
    acquisitionYear: acquired.length ? Math.min(...acquired) : null,
    residualAtDisposal: residuals.length
      ? residuals.reduce((sum, residual) => roundMoney(sum + residual), 0)
      : null,
  }
}

export function computeBookValueScheduleForUnits(
  price: number,
  usefulLifeYears: number,
  method: string,
  dates: readonly string[],
  disposal?: AssetDisposal | null,
): BookValueSchedule {
  const unit = {
    purchasePrice: price,
    usefulLifeYears,
    depreciationMethod: method,
    disposal: disposal ?? null,
  }
  // Units bought on the same day run alike, so each day is worked out once. The lookup below still
  // goes through all dates, so that three units of one day count three times.
  const schedules = new Map(
    [...new Set(dates)].map((purchaseDate) => [
      purchaseDate,
      computeBookValueSchedule({ ...unit, purchaseDate }),
    ]),
  )
  return addUp(dates.flatMap((date) => (date && schedules.get(date)) || []))
}

function readSchedule(item: AfaItem): BookValueSchedule {
  const { base, usefulLifeYears, method, quantity, dates } = afaInputsFromGear(item)
  const { opening, disposal } = item
  if (quantity === 1) return computeBookValueSchedule(item)
  // Units bought later start from the full price, without the opening.
  const forUnits = (bought: readonly string[]) =>
    computeBookValueScheduleForUnits(base, usefulLifeYears, method, bought, disposal)
  if (!opening) return forUnits(dates)
  // The value that was taken over is that of all units there were; others have come since.
  const later = dates.filter((date) => yearOfDay(date) >= opening.asOfYear)
  const first = dates.find((date) => !later.includes(date))
  // Nothing to split unless there are units from both before and since the takeover. With
  // purchases in 2019, 2019 and 2023 and an opening as of 2022, the opening stands for the first
  // two together, and the third is added at its price.
  if (!first || !later.length) return computeBookValueSchedule(item)
  const takenOver = { ...item, quantity_total: 1, purchase_dates: [first] }
  return addUp([computeBookValueSchedule(takenOver), forUnits(later)], opening.accumulatedAfa)
}

/**
 * Kept by object identity: an item changed in place would go on getting its old schedule, so a
 * change needs a new object. Callers share the result and must not alter it.
 */
const known = new WeakMap<AfaItem, BookValueSchedule>()

/** The book values of an item, for all its units. */
export function scheduleOfItem(item: AfaItem): BookValueSchedule {
  const schedule = known.get(item) ?? readSchedule(item)
  known.set(item, schedule)
  return schedule
}

export type AssetAfa = ReturnType<typeof methodOf> & {
  amount: number
  status: AfaStatus
  /** The book value in the year in which the unit left the business. */
  restbuchwertAtDisposal: number | null
}

export function computeAssetAfaForYear(
  item: AfaItem,
  year: number,
  { rows, residualAtDisposal }: BookValueSchedule = scheduleOfItem(item),
): AssetAfa {
  // NaN without a disposal, which makes both comparisons with it below false.
  const left = yearOfDay(item.disposal?.date)
  const row = rows.find((entry) => entry.year === year)
  const first = rows[0]?.year ?? Number.NEGATIVE_INFINITY
  // For years without a row. Used up in 2024 and sold in 2026, an item is "depreciated" in 2025
  // and 2026 and "disposed" from 2027 on. Without any rows, `first` is minus infinity, so that no
  // year comes before it.
  const otherwise = year > left ? 'disposed' : year < first ? 'not-yet' : 'depreciated'
  return {
    ...methodOf(afaInputsFromGear(item).base),
    amount: row?.afa ?? 0,
    status: row?.status ?? otherwise,
    restbuchwertAtDisposal: left === year ? residualAtDisposal : null,
  }
}
