/** Codes that stand for no country where goods are made or shown. */
const others = new Set('AC AQ BV CP CQ DG EA EU EZ HM IC QO TA TF UM UN XA XB ZZ'.split(' '))
const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

/** A code that another has replaced names that other one. */
const isCurrent = (code: string) => new Intl.Locale(`und-${code}`).region === code

const known = new Map<string, { value: string; label: string; keywords: string }[]>()

/** Every country by its code, in the order of their names. */
export function countryOptions(locale: string) {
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

export const countryName = (code: string | undefined, locale: string): string =>
  countryOptions(locale).find(({ value }) => value === code?.toUpperCase())?.label ?? ''

/** What people write that no dictionary of regions has. */
const otherNames: Record<string, string> = {
  usa: 'US',
  us: 'US',
  america: 'US',
  amerika: 'US',
  'united states of america': 'US',
  'vereinigte staaten von amerika': 'US',
  uk: 'GB',
  gb: 'GB',
  'great britain': 'GB',
  großbritannien: 'GB',
  grossbritannien: 'GB',
  england: 'GB',
  scotland: 'GB',
  schottland: 'GB',
  wales: 'GB',
  'northern ireland': 'GB',
  nordirland: 'GB',
  holland: 'NL',
  tschechien: 'CZ',
  'czech republic': 'CZ',
  'tschechische republik': 'CZ',
  'slovak republic': 'SK',
  turkey: 'TR',
  oesterreich: 'AT',
  hongkong: 'HK',
  'hong kong': 'HK',
  uae: 'AE',
  vae: 'AE',
  brd: 'DE',
  d: 'DE',
  a: 'AT',
}

const europe = [
  'fr',
  'it',
  'es',
  'pt',
  'nl',
  'da',
  'nb',
  'sv',
  'fi',
  'pl',
  'cs',
  'sk',
  'hu',
  'sl',
  'hr',
  'ro',
]
const localNames = new Map<string, string>()

/** "Norge", "Suisse": what people there write themselves. */
function codeByLocalName(name: string): string {
  if (!localNames.size) {
    for (const { value, label } of europe.flatMap(countryOptions))
      localNames.set(label.toLowerCase(), localNames.get(label.toLowerCase()) ?? value)
  }
  return localNames.get(name) ?? ''
}

/** The code of a country that somebody wrote by its name, in this language, English, German or one of Europe. */
export function findCountryCode(name: string, locale = 'en'): string {
  const wanted = name
    .trim()
    .toLowerCase()
    .replaceAll('.', '')
    .replace(/^the |^republic of |^(?:bundes)?republik /, '')
  if (!wanted) return ''
  if (Object.hasOwn(otherNames, wanted)) return otherNames[wanted] ?? ''
  const isMeant = ({ label }: { label: string }) => label.toLowerCase() === wanted
  return (
    [...new Set([locale, 'en', 'de'])]
      .map((language) => countryOptions(language).find(isMeant)?.value)
      .find(Boolean) ?? codeByLocalName(wanted)
  )
}

/** The code of a country that stands in a field of its own, by its code or by its name. */
export const readCountry = (text: string, locale?: string): string =>
  countryName(text, 'en') ? text.toUpperCase() : findCountryCode(text, locale)
