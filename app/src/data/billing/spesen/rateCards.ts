import { countryOptions } from '@/shared/utils/countries'
import abroad from './perDiemsAbroad.json'

/** What a day away pays in one country, in euros. */
interface PlaceRates {
  fullDay: number
  /** The rate of the days of arrival and departure, and of a single long day. */
  partialDay: number
  perNight: number
}

export interface RateCard {
  year: number
  verpflegungspauschale: { fullDay: number; partialDay: number; minHours: number }
  uebernachtungspauschale: { perNight: number }
  /** Shares of the full day that provided meals take off. */
  mealReductions: MealReductions
}

export interface MealReductions {
  breakfast: number
  lunch: number
  dinner: number
}

export interface ForeignRateCard {
  year: number
  minHours: number
  mealReductions: MealReductions
  countries: Readonly<
    Record<
      string,
      {
        name: { en?: string; de?: string }
        default: PlaceRates
        cities?: Readonly<Record<string, PlaceRates>>
      }
    >
  >
}

const mealReductions: MealReductions = { breakfast: 0.2, lunch: 0.4, dinner: 0.4 }

/** One for each tax year, the newest last. A new year is a new entry: booked trips keep what they were paid. */
const germanCards: readonly RateCard[] = [2025, 2026].map((year) => ({
  year,
  verpflegungspauschale: { fullDay: 28, partialDay: 14, minHours: 8 },
  uebernachtungspauschale: { perNight: 20 },
  mealReductions,
}))

const ofYear = <Card extends { year: number }>(cards: readonly Card[], year: number): Card =>
  cards.findLast((card) => card.year <= year) ?? (cards[0] as Card)

/** The card of a year, else the nearest one. */
export const germanCardOf = (year: number): RateCard => ofYear(germanCards, year)

type Countries = ForeignRateCard['countries']
const sameAs: Readonly<Record<string, { country: string; city?: string }>> = abroad.sameAs

/** Whether the official letters leave open if a place counts as its own or with another country. */
const isUndecided = (code: string) => ['AX', 'CK', 'GG', 'IM', 'JE', 'NU'].includes(code)

/** The letters list most countries. They name others that the same rates hold for; all else gets Luxembourg's. */
function withAllCountries(listed: Countries): Countries {
  const germanNames = new Map(countryOptions('de').map(({ value, label }) => [value, label]))
  const others = countryOptions('en').filter(
    ({ value }) => value !== 'DE' && !Object.hasOwn(listed, value) && !isUndecided(value),
  )
  const entries = others.flatMap(({ value, label }) => {
    const { country, city = '' } = sameAs[value] ?? { country: 'LU' }
    const place = listed[country]
    const rates = place?.cities?.[city] ?? place?.default
    return rates ? [[value, { name: { en: label, de: germanNames.get(value) }, default: rates }]] : []
  })
  return { ...listed, ...Object.fromEntries(entries) }
}

const foreignCards = new Map<number, ForeignRateCard>()

/** The rates for all countries abroad, by the letters of the German finance ministry that the data names. */
export function foreignCardOf(year: number): ForeignRateCard {
  const listed = ofYear<ForeignRateCard>(abroad.cards as unknown as readonly ForeignRateCard[], year)
  const card = foreignCards.get(listed.year) ?? { ...listed, countries: withAllCountries(listed.countries) }
  foreignCards.set(listed.year, card)
  return card
}

const cityNames: Readonly<Record<string, readonly string[]>> = abroad.cityNames

/** Other names of a city of the cards, which have the German ones; the English one first. */
export const otherNamesOf = (city: string): readonly string[] =>
  Object.hasOwn(cityNames, city) ? (cityNames[city] ?? []) : []
