/** What a day away pays in one country, in euros. */
interface PlaceRates {
  fullDay: number
  /** Of the days of arrival and departure, and of a single long day. */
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
const germanCards: readonly RateCard[] = [
  {
    year: 2026,
    verpflegungspauschale: { fullDay: 28, partialDay: 14, minHours: 8 },
    uebernachtungspauschale: { perNight: 20 },
    mealReductions,
  },
]

/** Its countries come with the official list of a year; until then only trips within Germany are offered. */
export const foreignCard: ForeignRateCard = { year: 2026, minHours: 8, mealReductions, countries: {} }

/** The card of a year, else the newest one. */
export const germanCardOf = (year: number): RateCard =>
  germanCards.find((card) => card.year === year) ?? (germanCards.at(-1) as RateCard)
