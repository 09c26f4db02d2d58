import {
  acronymScore,
  colognePhonetic,
  fewestInitials,
  isPhoneticMatch,
  SEARCH_SYNONYMS,
  SYNONYM_SETS,
  similarityScore,
  tokenizeSearchQuery,
} from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'
import { type Reading, type Term, termScore, worth } from './deviceSearchScore'
import { prepareSearch, withoutBlanks, withoutBrackets } from './deviceSearchTexts'

export interface DeviceSearch<Device extends LibraryItem = LibraryItem> {
  /**
   * What fits a query, the best first. `preference` lifts devices above others that fit as well or better: own
   * gear above the rest.
   */
  find: (query: string, preference?: (device: Device) => number) => Device[]
}

const prefixed = /^(brand|category):(.+)$/

interface Found<Device> {
  device: Device
  score: number
  /** Every word is there, not only inside of another. */
  isSure: boolean
}

/** The least that a guess at a typing error has to be like a word: one wrong letter in four, two in eight. */
const closeEnough = 47

/** The words that come closest to one with typing errors. Figures are never mistyped: they name another device. */
function closestWords(vocabulary: Iterable<string>, term: string): string[] {
  if (term.length < 4 || /\d/.test(term)) return []
  // Short sounds are shared by words that have nothing in common.
  const isHeard = colognePhonetic(term).length > 2
  let best = closeEnough
  let words: string[] = []
  for (const word of vocabulary) {
    if (Math.abs(word.length - term.length) > 2) continue
    let likeness = similarityScore(word, term)
    if (likeness < closeEnough && isHeard && isPhoneticMatch(word, term)) likeness = closeEnough
    if (likeness < best) continue
    if (likeness > best) words = []
    best = likeness
    words.push(word)
  }
  return words
}

/** The neighbouring words in names that begin with these letters, one each: "abd" is an Anton/Bauer Dionic. */
function phrasesOf(entries: readonly { name: string }[], initials: string): string[] {
  if (initials.length < fewestInitials) return []
  const phrases = new Set<string>()
  for (const { name } of entries) {
    const words = name.trim().split(' ')
    if (!acronymScore(words, initials)) continue
    const runs = words.map((_, index) => words.slice(index, index + initials.length))
    const phrase = runs.find((run) => acronymScore(run, initials) > 0)
    if (phrase) phrases.add(phrase.join(' '))
  }
  return [...phrases]
}

/** Prepares the texts of all devices once, so that a keystroke only compares them. */
export function createDeviceSearch<Device extends LibraryItem>(
  devices: readonly Device[],
  /** Further words for a category, such as its name in the user's language. */
  categoryName: (category: string) => string = () => '',
): DeviceSearch<Device> {
  const { entries, kindNames } = prepareSearch(devices, categoryName)

  const kindsOf = (text: string) => {
    const kinds = new Map<string, number>()
    const word = withoutBlanks(text)
    if (word.length < 3) return kinds
    // The singular counts, too: "monitor" for "monitors" and "Monitore".
    const isCalled = (name: string) => name.startsWith(word) && name.length - word.length <= 2
    for (const [category, names] of kindNames) {
      if (names.some((name) => isCalled(withoutBlanks(name)))) kinds.set(category, worth.kind)
      // Director monitors are monitors as well.
      else if (names.some((name) => isCalled(name.slice(name.lastIndexOf(' ') + 1))))
        kinds.set(category, worth.kin)
    }
    return kinds
  }
  const toReading = (text: string): Reading => ({
    text,
    atWord: ` ${text}`,
    asWord: ` ${text} `,
    joined: ` ${withoutBlanks(text)}`,
    kinds: kindsOf(text),
  })

  let words: ReadonlySet<string> | undefined
  const vocabulary = () => {
    words ??= new Set(entries.flatMap(({ all }) => all.split(' ').filter(Boolean)))
    return words
  }
  const isInTexts = (meaning: string) =>
    vocabulary().has(meaning) ||
    (meaning.includes(' ') && entries.some(({ all }) => all.includes(` ${meaning} `)))
  /** What a word may also stand for: its meanings, else words with these initials, else the nearest to a typing error. */
  const otherReadings = (text: string): Reading[] => {
    const known = (meanings: Iterable<string> = []) =>
      [...meanings].flatMap((meaning) => [meaning, `${meaning}s`, `${meaning}es`].filter(isInTexts))
    const isThere = entries.some(({ all }) => all.includes(text))
    let meant = known(SEARCH_SYNONYMS.get(text))
    if (!meant.length && !isThere) meant = known(SYNONYM_SETS.get(text))
    if (!meant.length && !isThere) meant = phrasesOf(entries, text)
    if (!meant.length && !isThere) meant = closestWords(vocabulary(), text)
    return meant.map((word) => toReading(word))
  }

  return {
    find(query, preference = () => 0) {
      const text = withoutBrackets(query)
      const tokens = tokenizeSearchQuery(text)
      if (!tokens.length) return [...devices]
      const phrases = tokenizeSearchQuery(withPhrases(text))
      let found = findTokens(phrases)
      // "Akku-98"
      if (!found.length && phrases.length < tokens.length) found = findTokens(tokens)
      return found
        .map(({ device, score }) => ({ device, score: score + preference(device) * 1000 }))
        .sort((a, b) => b.score - a.score)
        .map(({ device }) => device)
    },
  }

  function findTokens(tokens: readonly string[]): readonly Found<Device>[] {
    const terms = tokens.map((token, index): Term => {
      const [, field, value] = prefixed.exec(token) ?? []
      return {
        typed: toReading(value ?? token),
        meant: [],
        field: field as Term['field'],
        isLast: index === tokens.length - 1,
      }
    })
    const phrase = ` ${tokens.join(' ')}`
    const together = tokens.length > 1 ? ` ${withoutBlanks(phrase)}` : undefined
    const search = (withJoined: boolean): Found<Device>[] =>
      entries.flatMap((entry) => {
        let sum = 0
        let least = Number.POSITIVE_INFINITY
        for (const term of terms) {
          const score = termScore(entry, term, withJoined)
          least = Math.min(least, score)
          sum += score
          if (!score) break
        }
        // "fx 6", "easy rig"
        const isOne = together !== undefined && entry.name.includes(together)
        if (!least && !isOne) return []
        // The words side by side as typed come before the same words here and there, the plainer thing before its kin.
        const bonus = isOne || (together && entry.name.includes(phrase)) ? 20 : 0
        const score = Math.max(sum / terms.length, isOne ? worth.start : 0) + bonus
        return {
          device: entry.device,
          score: score - Math.min(9, entry.name.length / 10),
          isSure: isOne || least > worth.inside,
        }
      })
    const isSure = (found: readonly Found<Device>[]) => found.some((match) => match.isSure)
    let found = search(false)
    if (!isSure(found)) found = search(true)
    // "stativ" stands in "Lampenstative", but tripods were meant as well.
    if (!isSure(found)) {
      for (const term of terms) {
        if (!term.field) term.meant = otherReadings(term.typed.text)
      }
      found = search(true)
    }
    // A letter or two stand inside of many words.
    const isVague = isSure(found) && tokens.some(({ length }) => length < 3)
    return isVague ? found.filter((match) => match.isSure) : found
  }
}

/** Letters and figures that a hyphen ties together stay so: "D-Tap" and "24-290", but not "BNC-Kabel". */
const withPhrases = (query: string) =>
  query.includes('"')
    ? query
    : query.replace(
        /(?<![\p{L}\d:])(\p{L}-[\p{L}\d]+|[\p{L}\d]+-\p{L}|[\p{L}\d]+-\d+)(?![\p{L}\d])/gu,
        '"$1"',
      )
