/*
 * Fills the gaps in stored quote settings with defaults and builds the readable number of a quote.
 * Both accept loosely typed input: the settings fall back where a value doesn't fit, while the
 * number refuses a bad counter or year with an error.
 */
import type { StoredQuoteSettings } from '@/data/records/preference-sections/quoteSettings'
import type { Preferences } from '@/data/records/preferences'
import { isNumber } from '@/shared/utils/plain'

export const paymentMethods = [
  'Überweisung',
  'PayPal',
  'Kreditkarte',
  'Lastschrift',
  'Bar bei Abholung',
] as const

const usualValidity = 14

/** What new quotes begin with, of the one business or of a company. */
export function quoteSettingsOf({ quoteSettings: stored = {} }: Preferences) {
  // Zero days of validity and an empty prefix are valid choices and stay; only values of the wrong
  // type, or negative days, get the default.
  const { validityDays, numberPrefix, markupPercent, deliveryLimits = '', myRate = {} } = stored
  return {
    validityDays: isNumber(validityDays) && validityDays >= 0 ? validityDays : usualValidity,
    numberPrefix: typeof numberPrefix === 'string' ? numberPrefix : 'ANG',
    markupPercent: isNumber(markupPercent) ? markupPercent : 0,
    paymentMethods: (stored.paymentMethods ?? []).filter((method) => typeof method === 'string'),
    termsId: stored.termsId ?? null,
    deliveryLimits,
    myRate,
  } satisfies Required<StoredQuoteSettings>
}

export type QuoteSettings = ReturnType<typeof quoteSettingsOf>

/** "ANG-2026-0001"; without a prefix, year and counter alone. */
export function formatQuoteNumber(counter: unknown, year: unknown, prefix: unknown = 'ANG'): string {
  if (!isNumber(counter) || counter < 1)
    throw new Error('formatQuoteNumber: counter must be a positive integer')
  if (!isNumber(year) || year < 2000 || year > 2999) throw new Error('formatQuoteNumber: year out of range')
  // Four digits are a minimum: counter 7 gives 0007, and 12345 stays whole.
  const body = `${year}-${String(counter).padStart(4, '0')}`
  // Only an omitted prefix becomes ANG; null or blanks leave the number without one.
  const name = typeof prefix === 'string' ? prefix.trim() : ''
  return name ? `${name}-${body}` : body
}
