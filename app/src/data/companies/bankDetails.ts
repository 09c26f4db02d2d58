import { countrySpecs } from 'ibantools'

/** How long the account numbers of a country are, by its two letters. */
const lengths = Object.entries(countrySpecs).flatMap(([country, { chars }]) =>
  chars ? [[country, chars] as const] : [],
)

const bare = (text: string) => text.replace(/[\s.-]/g, '').toUpperCase()

/** What follows the number in its line, such as "BIC", is cut off. */
function accountIn(candidate: string): string {
  const length = lengths.find(([country]) => candidate.startsWith(country))?.[1]
  if (length) return candidate.length >= length ? candidate.slice(0, length) : ''
  return /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(candidate) ? candidate : ''
}

const linesOf = (text: string) => text.split(/\r?\n/)
const firstOf = (found: readonly string[]) => found.find(Boolean) ?? ''

/** The IBAN in bank details as people write them below their mails. Empty where there is none. */
export function extractIban(text: string): string {
  const named = linesOf(text).map((line) => /IBAN[\s:#-]+([A-Z\d\s.-]+)/i.exec(line)?.[1] ?? '')
  const whole = bare(text)
  return (
    firstOf(named.map((run) => accountIn(bare(run)))) ||
    firstOf(
      lengths.map(
        ([country, length]) => new RegExp(`${country}\\d{2}[A-Z\\d]{${length - 4}}`).exec(whole)?.[0] ?? '',
      ),
    )
  )
}

const isBic = (text: string) => /^[A-Z]{6}[A-Z\d]{2}([A-Z\d]{3})?$/.test(text)

export function extractBic(text: string): string {
  const named = linesOf(text).map((line) => /(?:BIC|SWIFT)[\s:#-]+([A-Z\d]+)/i.exec(line)?.[1] ?? '')
  const words = text.split(/[\s,;]+/)
  return [...named, ...words].map((word) => word.toUpperCase()).find(isBic) ?? ''
}
