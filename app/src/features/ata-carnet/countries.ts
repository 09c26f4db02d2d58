import type { Locale } from '@/i18n'

/** Codes that stand for no country where goods are made or shown. */
const others = new Set('AC AQ BV CP CQ DG EA EU EZ HM IC QO TA TF UM UN XA XB ZZ'.split(' '))
const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

/** A code that another has replaced names that other one. */
const isCurrent = (code: string) => new Intl.Locale(`und-${code}`).region === code

const known = new Map<Locale, { value: string; label: string; keywords: string }[]>()

/** Every country by its code, in the order of their names. */
export function countryOptions(locale: Locale) {
  const found = known.get(locale)
  if (found) return found
  const names = new Intl.DisplayNames(locale, { type: 'region', fallback: 'none' })
  const options = letters
    .flatMap((first) => letters.map((second) => first + second))
    .flatMap((code) => {
      const label = others.has(code) ? undefined : names.of(code)
      return label && isCurrent(code) ? { value: code, label, keywords: code } : []
    })
    .sort((a, b) => a.label.localeCompare(b.label, locale))
  known.set(locale, options)
  return options
}
