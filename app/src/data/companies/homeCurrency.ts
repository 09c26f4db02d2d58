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

/** The money in which a business of a country writes its papers, unless somebody says otherwise. */
export const homeCurrencyOf = (country = 'DE'): string =>
  (Object.hasOwn(currencies, country) && currencies[country]) || 'EUR'

/** Whether a receipt in this money may hold VAT that a business gets back: only that of its own country is. */
export const mayHoldOwnVat = (currency = 'EUR', country = 'DE'): boolean =>
  usualVatRateOf(country) > 0 && currency === homeCurrencyOf(country)
