import type { Found } from './receiptFields'

const signs: Record<string, string> = { '€': 'EUR', $: 'USD', '£': 'GBP', '¥': 'JPY', zł: 'PLN', ft: 'HUF' }
export const currencyCodes = 'EUR|USD|GBP|CHF|JPY|PLN|CZK|HUF|SEK|NOK|DKK|CAD|AUD|NZD|RON|TRY|ZAR'
/** A sign without a number is a letter that was misread. */
const mark = new RegExp(
  `[€$£¥](?=\\s?\\d)|(?<=\\d\\s?)[€$£¥]|(?<!\\p{L})(?:zł|(?<=\\d\\s?)ft|${currencyCodes})(?!\\p{L})`,
  'giu',
)

const currenciesIn = (text: string) =>
  Array.from(text.matchAll(mark), ([found]) => signs[found.toLowerCase()] ?? found.toUpperCase())

/** The currency beside the total; else the one that the receipt names most. */
export function extractCurrency(text: string, totalLine = ''): Found<string> | undefined {
  const [beside] = currenciesIn(totalLine)
  if (beside) return { value: beside, confidence: 0.9 }
  const all = currenciesIn(text)
  const count = (currency: string) => all.filter((other) => other === currency).length
  const most = all.toSorted((a, b) => count(b) - count(a))[0]
  return most ? { value: most, confidence: 0.7 } : undefined
}
