import { isNumber, isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'

export interface HomeBase {
  lat: number
  lng: number
  label: string
  address: string
}

export interface SpesenSettings {
  /** Travel days open a trip by themselves. */
  enabled: boolean
  /** A trip ends when the device is home again. */
  useLocation: boolean
  homeBase: HomeBase | null
  homeRadiusKm: number
  defaultCountry: string
  defaultCity: string
  /** A day with a deduction for catering had lunch. */
  deriveMealsFromCatering: boolean
  /** Booked trips fill the per diem of their days. */
  fillEntryPerDiem: boolean
  /** Travel days that must not open a trip again. */
  suppressedDates: string[]
  hintDismissedAt: string | null
}

const leastRadius = 0.5
const mostRadius = 50
const usualRadius = 5
const keptDates = 30

function readHomeBase(value: unknown): HomeBase | null {
  if (!isRecord(value) || !isNumber(value.lat) || !isNumber(value.lng)) return null
  return { lat: value.lat, lng: value.lng, label: text(value.label), address: text(value.address) }
}

/** Settings of any age, field by field. */
export function normalizeSpesenSettings(stored: unknown): SpesenSettings {
  const given = isRecord(stored) ? stored : {}
  const dates = Array.isArray(given.suppressedDates) ? given.suppressedDates : []
  const radius = isNumber(given.homeRadiusKm) ? given.homeRadiusKm : usualRadius
  return {
    enabled: given.enabled === true,
    useLocation: given.useLocation === true,
    homeBase: readHomeBase(given.homeBase),
    homeRadiusKm: Math.min(mostRadius, Math.max(leastRadius, radius)),
    defaultCountry: text(given.defaultCountry) || 'DE',
    defaultCity: text(given.defaultCity),
    deriveMealsFromCatering: given.deriveMealsFromCatering !== false,
    fillEntryPerDiem: given.fillEntryPerDiem !== false,
    suppressedDates: dates.filter((date) => typeof date === 'string').slice(-keptDates),
    hintDismissedAt: text(given.hintDismissedAt) || null,
  }
}
