import type { Found } from './receiptFields'

const signs: Record<string, string> = { '€': 'EUR', '£': 'GBP', '¥': 'JPY' }
/** The camera's recognition knows neither "č" nor "ł": it makes "KE" or "K¢" of the one, and "zt" of the other. */
const words: Record<string, string> = {
  PLN: 'z[łlt]',
  CZK: 'k[čcéeë¢€&]',
  HUF: 'ft',
  RON: 'lei',
  CHF: 's?fr',
  MAD: 'dhs?',
}
/** They count beside an amount alone: "Fr." is a Friday, too. */
export const currencyWords = [...Object.values(words), 'kr'].join('|')
const currencyOfWord = (found: string) =>
  Object.keys(words).find((currency) => new RegExp(`^(?:${words[currency]})$`, 'u').test(found))
export const currencyCodes = 'EUR|USD|GBP|CHF|JPY|PLN|CZK|HUF|SEK|NOK|DKK|CAD|AUD|NZD|RON|TRY|ZAR|MAD|AED'
/** A sign without a number is a letter that was misread. */
const mark = new RegExp(
  `[€$£¥](?=\\s?\\d)|(?<=\\d\\s?)[€$£¥]|(?<!\\p{L})(?:${currencyCodes}|(?<=\\d\\s?)(?:${currencyWords})` +
    `|(?:${currencyWords})(?=\\.?\\s?(?:\\d{1,3}(?:[., ']\\d{3})+|\\d+)[.,]\\d{2}(?![.,]?\\d)))(?!\\p{L})`,
  'giu',
)

const word = (words: string) => new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, 'iu')
const norwegian = word('mva|[åa] betale|org\\.? ?nr\\.? no')
const danish = word('cvr|heraf|dankort|at betale')

/** Three countries have crowns. How they call taxes and cards tells whose these are. */
const crownsOf = (text: string) => (norwegian.test(text) ? 'NOK' : danish.test(text) ? 'DKK' : 'SEK')

const canadian = word('hst|qst|tvq|tps')
const australian = word('abn')

/** So have three countries with dollars. */
const dollarsOf = (text: string) => (canadian.test(text) ? 'CAD' : australian.test(text) ? 'AUD' : 'USD')

const currenciesIn = (part: string, text: string) =>
  Array.from(part.matchAll(mark), ([found]) => {
    const sign = found.toLowerCase()
    if (sign === 'kr') return crownsOf(text)
    return sign === '$' ? dollarsOf(text) : (signs[sign] ?? currencyOfWord(sign) ?? found.toUpperCase())
  })

const states =
  'AL|AK|AZ|AR|CA|CO|CT|DC|FL|GA|HI|ID|IL|IN|IA|KS|KY|LA|ME|MD|MI|MN|MS|MO|MT|NE|NV|NH|NJ|NM|NY|NC|ND|OH|OK|OR|PA|PR|RI|SC|SD|' +
  'TN|TX|UT|VT|VA|WA|WV|WI|WY'
/**
 * "New York, NY 10001": American shops often print sums without a sign, and call their tax so. "CZ 11000 Praha" begins with
 * a country. Delaware and Massachusetts share their letters with Germany and Morocco, but not the beginnings of their numbers.
 */
const americanTown = new RegExp(
  `, ?(?:(?:${states}) \\d{5}|DE 19[7-9]\\d{2}|MA 0\\d{4})(?:-\\d{4})?(?![\\d-])`,
)
const salesTax = word('sales tax')
/** Germans translate theirs so on English invoices. */
const european = word('vat|mwst|ust|gmbh|iban')
const isAmerican = (text: string) => !european.test(text) && (americanTown.test(text) || salesTax.test(text))

/** "Total", as only Czechs write it: their receipts often name no currency. */
const czech = word('celkem')

/** The currency beside the total; else the one that the receipt names most. */
export function extractCurrency(text: string, totalLine = ''): Found<string> | undefined {
  const [beside] = currenciesIn(totalLine, text)
  if (beside) return { value: beside, confidence: 0.9 }
  const all = currenciesIn(text, text)
  const count = (currency: string) => all.filter((other) => other === currency).length
  const most = all.toSorted((a, b) => count(b) - count(a))[0]
  if (most) return { value: most, confidence: 0.7 }
  if (czech.test(text)) return { value: 'CZK', confidence: 0.6 }
  return isAmerican(text) ? { value: 'USD', confidence: 0.6 } : undefined
}
