import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { GearSuggestion, SuggestionIndex } from './gearSuggestions'

/** The name as it is compared, without what the thing is made for: a cage for a camera is no camera. */
const wordsOf = ({ name }: GearSuggestion) =>
  ` ${normalizeSearchText(name)
    .replace(/ (for|für) .*/, '')
    .replace(/[()]/g, ' ')} `

/** Words may be cut short, figures not: "cine 7" is no lens of 75 mm. */
function standsIn(words: string, term: string): boolean {
  for (let place = words.indexOf(` ${term}`); place >= 0; place = words.indexOf(` ${term}`, place + 1)) {
    if (!/^\d\.?\d/.test(words.slice(place + term.length))) return true
  }
  return false
}

const isCalled = ({ name, device }: GearSuggestion, text: string) =>
  [name, ...(device?.aliases ?? [])].some((called) => normalizeSearchText(called) === text)

/** A series is no lens yet. */
function isOnlySeries({ name, device }: GearSuggestion, terms: readonly string[]): boolean {
  const [focalLength] = /[\d.]+(?=(-[\d.]+)?\s?mm)/i.exec(name) ?? []
  return device?.category === 'lenses' && !!focalLength && !terms.some((term) => term.startsWith(focalLength))
}

/**
 * Whether a text names this very thing, so that Enter takes it. Whoever types a list looks at the keys: "cart" or
 * "SD card" is what they want to read there, and not the first device with these words. "Bolt 6 LT" is only one
 * maker's.
 */
export function isMeantBy(index: SuggestionIndex, text: string, suggestion: GearSuggestion): boolean {
  const typed = normalizeSearchText(text)
  if (isCalled(suggestion, typed)) return true
  const terms = tokenizeSearchQuery(text)
  const hasFigure = /\d/.test(typed)
  if (terms.length < 2 && !hasFigure) return false
  const fits = (other: GearSuggestion) => {
    const words = wordsOf(other)
    return terms.every((term) => standsIn(words, term))
  }
  if (!fits(suggestion) || isOnlySeries(suggestion, terms)) return false
  const others = index.flatMap((entry) =>
    entry.suggestion !== suggestion && fits(entry.suggestion) ? entry.suggestion : [],
  )
  const maker = suggestion.device?.brand ?? ''
  // What several makers have is a kind of thing.
  if (others.some(({ device }) => device?.brand && device.brand !== maker)) return false
  const makerWords = tokenizeSearchQuery(maker)
  const isMakerNamed = makerWords.length > 0 && makerWords.every((word) => terms.includes(word))
  if (!hasFigure)
    return isMakerNamed ? !others.length : isCalled(suggestion, [...makerWords, typed].join(' '))
  const ownName = tokenizeSearchQuery(wordsOf(suggestion)).find((word) => !makerWords.includes(word)) ?? ''
  // "SSD 2TB" says what it is, "C300" which one.
  return isMakerNamed || /\b[a-z]+\d/.test(typed) || terms.some((term) => ownName.startsWith(term))
}
