import { roundMoney } from '@common/money'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import { isOwnedGearDeleted } from './ownedGear'

export interface EffectiveRentalRate {
  rateDay: number
  rateWeek: number | null
  rateMonth: number | null
  isCustom: boolean
}

interface DeviceRates {
  rental_rate_day?: number | null
  rental_rate_week?: number | null
  rental_rate_month?: number | null
}

/** What sub-rentals ask for an item: its owner's own rates, else those of its device in the library. */
export function getEffectiveRentalRate(
  item: OwnedGearItem | null | undefined,
  device?: DeviceRates | null,
): EffectiveRentalRate {
  const isCustom = item?.use_custom_pricing === true
  const [day, week, month] = isCustom
    ? [item.custom_rental_rate_day, item.custom_rental_rate_week, item.custom_rental_rate_month]
    : [device?.rental_rate_day, device?.rental_rate_week, device?.rental_rate_month]
  return { rateDay: day ?? 0, rateWeek: week ?? null, rateMonth: month ?? null, isCustom }
}

/** The rates of an item within a set: its owner's own, else its list prices. */
export function getOwnedGearRentalRates(item: OwnedGearItem | null | undefined) {
  if (!item) return { day: 0, week: null, month: null }
  const custom = item.use_custom_pricing === true ? item : null
  return {
    day: custom?.custom_rental_rate_day ?? item.list_price_per_day ?? 0,
    week: custom?.custom_rental_rate_week ?? item.list_price_per_week ?? null,
    month: custom?.custom_rental_rate_month ?? item.list_price_per_month ?? null,
  }
}

/** What a day with one unit costs: an item with list prices alone would otherwise be lent for nothing. */
export const usualDayRate = (item: OwnedGearItem, device?: object | null): number =>
  getEffectiveRentalRate(item, device).rateDay || getOwnedGearRentalRates(item).day

/** What a set costs as rows of gear lists remember it. */
export const withSetPrices = (set: GearSet, ownedGear: readonly OwnedGearItem[]) => {
  const price = calculateGearSetPricing(set, ownedGear)
  return {
    ...set,
    _computedPricePerDay: price?.day ?? null,
    _computedPricePerWeek: price?.week ?? null,
    _computedPricePerMonth: price?.month ?? null,
  }
}

export interface GearSetPricing {
  day: number
  week: number | null
  month: number | null
}

/** What a set costs; null where nobody said how it is priced. */
export function calculateGearSetPricing(
  set: GearSet | null | undefined,
  ownedGear: readonly OwnedGearItem[],
): GearSetPricing | null {
  if (!set?.pricing_mode) return null
  const { pricing_mode, set_price_per_day, set_price_per_week, set_price_per_month, items = [] } = set
  if (pricing_mode === 'fixed') {
    if (!isNumber(set_price_per_day)) return null
    const orNull = (price: unknown) => (isNumber(price) ? price : null)
    return { day: set_price_per_day, week: orNull(set_price_per_week), month: orNull(set_price_per_month) }
  }
  if (!items.length) return null
  const sum = { day: 0, week: 0, month: 0 }
  for (const { owned_gear_id, quantity } of items) {
    const item = ownedGear.find(({ id }) => id === owned_gear_id)
    if (!item || isOwnedGearDeleted(item)) continue
    const { day, week, month } = getOwnedGearRentalRates(item)
    const units = quantity || 1
    sum.day += day * units
    sum.week += (week ?? day * 7) * units
    sum.month += (month ?? day * 30) * units
  }
  if (pricing_mode === 'sum') return sum
  const factor = 1 - (isNumber(set.percentage_discount) ? set.percentage_discount : 0) / 100
  return {
    day: roundMoney(sum.day * factor),
    week: roundMoney(sum.week * factor),
    month: roundMoney(sum.month * factor),
  }
}
