import { usualVatRateOf } from './vatRates'

/** The countries with known VAT rates that have money of their own. */
const currencies: Readonly<Record<string, string>> = {
  AU: 'AUD',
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
}

/** Whether a receipt in this money may hold VAT that a business gets back: only that of its own country is. */
export const mayHoldOwnVat = (currency = 'EUR', country = 'DE'): boolean =>
  usualVatRateOf(country) > 0 &&
  currency === (Object.hasOwn(currencies, country) ? currencies[country] : 'EUR')
