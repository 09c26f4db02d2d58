/** The rates of VAT in percent, the usual one first. */
const ratesByCountry: Readonly<Record<string, readonly number[]>> = {
  DE: [19, 7],
  AT: [20, 10, 13],
  CH: [8.1, 2.6, 3.8],
  GB: [20, 5],
  US: [],
}

/** Every rate that a business here may charge. */
export const knownVatRates: readonly number[] = [...new Set([...Object.values(ratesByCountry).flat(), 0])]

/** The rates of a country; undefined where nobody here knows them. */
export const vatRatesOf = (country = 'DE'): readonly number[] | undefined =>
  Object.hasOwn(ratesByCountry, country) ? ratesByCountry[country] : undefined

/** What to choose from where a business notes VAT, with the rate that stands there already. */
export const vatChoicesOf = (country: string | undefined, noted = 0): readonly number[] => [
  ...new Set([...(vatRatesOf(country) ?? [19, 7]), 0, noted]),
]

export const usualVatRateOf = (country?: string): number => vatChoicesOf(country)[0] ?? 0
