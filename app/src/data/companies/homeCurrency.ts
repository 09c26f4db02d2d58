import { usualVatRateOf } from './vatRates'

/** Elsewhere a business begins in euros. */
const currencies: Readonly<Record<string, string>> = {
  AU: 'AUD',
  CA: 'CAD',
  CH: 'CHF',
  CZ: 'CZK',
  DK: 'DKK',
  GB: 'GBP',
  HU: 'HUF',
  IS: 'ISK',
  LI: 'CHF',
  NO: 'NOK',
  NZ: 'NZD',
  PL: 'PLN',
  RO: 'RON',
  SE: 'SEK',
  US: 'USD',
}

const homeCurrencyOf = (country = 'DE'): string =>
  (Object.hasOwn(currencies, country) && currencies[country]) || 'EUR'

/**
 * The money of new papers once a business has another country. What somebody has chosen stays, as do businesses that were
 * abroad all along: the prices of their gear are in the money of their papers.
 */
export const currencyAfterMove = (currency: string, from: string, to: string): string =>
  currency === homeCurrencyOf(from) ? homeCurrencyOf(to) : currency

/** Whether a receipt in this money may hold VAT that a business gets back: only that of its own country is. */
export const mayHoldOwnVat = (currency = 'EUR', country = 'DE'): boolean =>
  usualVatRateOf(country) > 0 && currency === homeCurrencyOf(country)
