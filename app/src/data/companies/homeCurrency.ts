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
  US: 'USD',
}

/** Whether a receipt in this money may come from the country of the business: only the VAT of that one comes back. */
export const isHomeCurrency = (currency = 'EUR', country = 'DE'): boolean =>
  currency === (Object.hasOwn(currencies, country) ? currencies[country] : 'EUR')
