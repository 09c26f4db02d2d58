import { type QuoteLine, toInvoiceLine } from './quotes'

type Language = 'de' | 'en'

const units: Readonly<Record<string, Record<Language, readonly [one: string, several: string]>>> = {
  day: { de: ['Tag', 'Tage'], en: ['day', 'days'] },
  flat: { de: ['pauschal', 'pauschal'], en: ['flat', 'flat'] },
  hour: { de: ['Std.', 'Std.'], en: ['h', 'h'] },
  pcs: { de: ['Stk.', 'Stk.'], en: ['pcs', 'pcs'] },
  lfm: { de: ['lfm', 'lfm'], en: ['lin. m', 'lin. m'] },
  percent: { de: ['%', '%'], en: ['%', '%'] },
  sqm: { de: ['m²', 'm²'], en: ['m²', 'm²'] },
  cbm: { de: ['m³', 'm³'], en: ['m³', 'm³'] },
  liter: { de: ['l', 'l'], en: ['l', 'l'] },
}

/** "days", or what somebody has written. */
export const unitInWords = (unit: string, quantity: number, language: Language): string =>
  (Object.hasOwn(units, unit) && units[unit]?.[language][quantity === 1 ? 0 : 1]) || unit

/** "3 days", in the language of the quote: customers read it where the texts of the application are not at hand. */
export function quantityInWords(line: QuoteLine, language: Language): string {
  const { quantity, unit } = toInvoiceLine(line)
  const count = quantity.toLocaleString(language === 'en' ? 'en-GB' : 'de-DE')
  return [count, unitInWords(unit, quantity, language)].filter(Boolean).join(' ')
}

const methods: Readonly<Record<string, string>> = {
  Überweisung: 'Bank transfer',
  Kreditkarte: 'Credit card',
  Lastschrift: 'Direct debit',
  'Bar bei Abholung': 'Cash on pickup',
}

/** Ways to pay are stored by their German names. */
export const paymentMethodName = (method: string, language: Language): string =>
  (language === 'en' && Object.hasOwn(methods, method) && methods[method]) || method
