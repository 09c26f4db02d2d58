import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { dayAfter, libraryIdOf, unitDates } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import { type Devices, resolveStockValue } from './replacementValue'

export interface ItemDepreciation {
  /** The value of one unit; null where nobody knows what it cost. */
  currentValue: number | null
  ageYears: number
  /** A year's share. */
  depreciationRate: number
  method: NonNullable<OwnedGearItem['depreciation_method']>
}

/** Whole years by the calendar, then the days of the running one. */
function yearsBetween(bought: string, today: string): number {
  if (!(dayNumber(bought) < dayNumber(today))) return 0
  const birthday = (years: number) => dayNumber(dayAfter(bought, years, 'years'))
  let years = Number(today.slice(0, 4)) - Number(bought.slice(0, 4))
  if (birthday(years) > dayNumber(today)) years--
  return years + (dayNumber(today) - birthday(years)) / (birthday(years + 1) - birthday(years))
}

/**
 * What an insurer still pays for a unit: the "insurance value". It keeps no rest, and counts days. Of units that were
 * bought at different times it is the mean. The register and the books have values of their own.
 */
export function getItemDepreciation(item: OwnedGearItem, today: string, devices?: Devices): ItemDepreciation {
  const { purchase_price: price, replacement_value, depreciation_years: life } = item
  const method = item.depreciation_method ?? 'straight-line'
  const base = isNumber(price)
    ? price
    : resolveStockValue(libraryIdOf(item), replacement_value, price, devices)
  if (base === null || base <= 0) return { currentValue: null, ageYears: 0, depreciationRate: 0, method }
  const years = isNumber(life) && life > 0 ? life : 5
  const isDeclining = method === 'declining-balance'
  const yearlyRate = isDeclining ? Math.min(2 / years, 1) : 1 / years
  const depreciationOfUnit = (date: string): Omit<ItemDepreciation, 'method'> & { currentValue: number } => {
    const bought = date.slice(0, 10)
    if (Number.isNaN(dayNumber(bought))) return { currentValue: base, ageYears: 0, depreciationRate: 0 }
    const age = yearsBetween(bought, today)
    if (method === 'none') return { currentValue: base, ageYears: age, depreciationRate: 0 }
    const rest = isDeclining ? (1 - yearlyRate) ** age : 1 - Math.min(age, years) / years
    return {
      currentValue: roundMoney(base * rest),
      ageYears: roundMoney(age),
      depreciationRate: yearlyRate,
    }
  }
  const dates = unitDates(item)
  const [first = '', ...others] = dates
  const oldest = depreciationOfUnit(first)
  if (others.every((date) => date === first)) return { ...oldest, method }
  const mean = (field: 'currentValue' | 'ageYears') =>
    dates.reduce((sum, date) => sum + depreciationOfUnit(date)[field], 0) / dates.length
  return { ...oldest, currentValue: mean('currentValue'), ageYears: mean('ageYears'), method }
}
