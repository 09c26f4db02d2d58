/** The rates of VAT in percent, the usual one first. */
const ratesByCountry: Readonly<Record<string, readonly number[]>> = {
  DE: [19, 7],
  AT: [20, 10, 13],
  BE: [21, 6, 12],
  BG: [20, 9],
  CY: [19, 5, 9],
  CZ: [21, 12],
  DK: [25],
  EE: [24, 9, 13],
  ES: [21, 10, 4],
  FI: [25.5, 10, 13.5],
  FR: [20, 10, 5.5, 2.1],
  GR: [24, 13, 6],
  HR: [25, 13, 5],
  HU: [27, 18, 5],
  IE: [23, 13.5, 9],
  IT: [22, 10, 5, 4],
  LT: [21, 12, 5],
  LU: [17, 14, 8, 3],
  LV: [21, 12, 5],
  MT: [18, 12, 7, 5],
  NL: [21, 9],
  PL: [23, 8, 5],
  PT: [23, 13, 6],
  RO: [21, 11],
  SE: [25, 12, 6],
  SI: [22, 9.5, 5],
  SK: [23, 19, 5],
  CH: [8.1, 2.6, 3.8],
  LI: [8.1, 2.6, 3.8],
  GB: [20, 5],
  IS: [24, 11],
  NO: [25, 15, 12],
  AU: [10],
  NZ: [15],
  US: [],
}

/** Every rate that a business here may charge. */
export const knownVatRates: readonly number[] = [...new Set([...Object.values(ratesByCountry).flat(), 0])]

/** The rates of a country; undefined where nobody here knows them. */
export const vatRatesOf = (country = 'DE'): readonly number[] | undefined =>
  Object.hasOwn(ratesByCountry, country) ? ratesByCountry[country] : undefined

/**
 * What to choose from where a business notes VAT, with the rate that stands there already. Where nobody here knows the
 * country's rates, none of another one is taken for its own.
 */
export const vatChoicesOf = (country: string | undefined, noted = 0): readonly number[] => [
  ...new Set([...(vatRatesOf(country) ?? []), 0, noted]),
]

export const usualVatRateOf = (country?: string): number => vatChoicesOf(country)[0] ?? 0
