/*
 * Turns a country, an optional city and the cards of one year into one flat set of rates, so that
 * callers need not know how the German and the foreign card differ. Germany reads the first card
 * and everything else the second, where a city's own rates come before those of its country. The
 * same foreign card also yields the countries to choose from. A caller that passes no cards gets
 * those of the current year.
 */
import {
  type ForeignRateCard,
  foreignCardOf,
  germanCardOf,
  type MealReductions,
  otherNamesOf,
  type RateCard,
} from './rateCards'

export interface PerDiemRates {
  fullDay: number
  partialDay: number
  minHours: number
  perNight: number
  reductions: MealReductions
}

interface Cards {
  rateCard?: RateCard
  foreignRateCard?: ForeignRateCard
}

const thisYear = () => new Date().getFullYear()

/** Throws a range error for a country without rates. */
export function lookupPerDiemRates(
  country: string,
  city: string | null | undefined,
  { rateCard = germanCardOf(thisYear()), foreignRateCard = foreignCardOf(thisYear()) }: Cards = {},
): PerDiemRates {
  if (country === 'DE') {
    const { verpflegungspauschale, uebernachtungspauschale, mealReductions } = rateCard
    return { ...verpflegungspauschale, ...uebernachtungspauschale, reductions: mealReductions }
  }
  const { countries, minHours, mealReductions, year } = foreignRateCard
  // Own keys only: a code such as 'constructor' would otherwise find a member that objects
  // inherit.
  const place = Object.hasOwn(countries, country) ? countries[country] : undefined
  if (!place) {
    throw new RangeError(
      `calculateSpesen: country '${country}' has no rate in the foreign card (year ${year})`,
    )
  }
  // An empty city, null or one without rates of its own falls back to the country: in 2026 Paris
  // pays 58 for a full day, Nantes the 53 of France.
  const ofCity = city && place.cities && Object.hasOwn(place.cities, city) ? place.cities[city] : undefined
  const { fullDay, partialDay, perNight } = ofCity ?? place.default
  return { fullDay, partialDay, perNight, minHours, reductions: mealReductions }
}

export interface PerDiemCountry {
  code: string
  nameEn: string
  nameDe: string
  cities?: string[]
}

/** The countries that have rates, Germany first. */
export function listPerDiemCountries(card: ForeignRateCard = foreignCardOf(thisYear())): PerDiemCountry[] {
  const foreign = Object.entries(card.countries).map(([code, { name, cities }]) => ({
    code,
    nameEn: name.en || code,
    nameDe: name.de || code,
    ...(cities && { cities: Object.keys(cities).sort() }),
  }))
  return [
    { code: 'DE', nameEn: 'Germany', nameDe: 'Deutschland' },
    ...foreign.sort((a, b) => a.nameEn.localeCompare(b.nameEn)),
  ]
}

/** How people call a city of the cards. */
export const rateCityName = (city: string, locale: string): string =>
  (locale === 'de' ? undefined : otherNamesOf(city)[0]) ?? city
