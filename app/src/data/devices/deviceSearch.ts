import {
  MatchTier,
  matchAllTerms,
  matchTermTier,
  normalizeSearchText,
  tokenizeSearchQuery,
} from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'
import { deviceValue } from './deviceValue'

interface Entry<Device> {
  device: Device
  /** Normalised, with a blank before each word. */
  name: string
  brand: string
  category: string
  all: string
  words: readonly string[]
}

export interface DeviceSearch<Device extends LibraryItem = LibraryItem> {
  /**
   * What fits a query, the best first. `preference` lifts devices above others that fit as well or better: own
   * gear above the rest.
   */
  find: (query: string, preference?: (device: Device) => number) => Device[]
}

const prefixed = /^(brand|category):(.+)$/
const byScore = (a: { score: number }, b: { score: number }) => b.score - a.score

interface Found<Device> {
  device: Device
  score: number
}

/** The least for a word's start; what lies below was found inside of words only. */
const atWordStart = 16
/** The least for related words and words typed as one; below it are typing errors. */
const surelyRelated = 200

/** How much a term is like a word of a device; 0 for not at all. */
function likeness(word: string, term: string): number {
  const match = matchAllTerms([word], [term])
  if (match?.tier === MatchTier.WORD_BOUNDARY) return surelyRelated + match.score
  // Related words have to be there as they are: a Koffer is a "case", but no "class".
  const { tier, score } = matchTermTier(word, [word], term)
  return tier * 100 + score
}

/** "SmallHD" is found as "smallhd" and as "small hd". */
function formsOf(value: unknown): string {
  const parted = normalizeSearchText(value)
  const whole = typeof value === 'string' ? normalizeSearchText(value.toLowerCase()) : ''
  return whole === parted ? whole : `${whole} ${parted}`
}

/** A word of the query in the forms that are looked for, made once for all devices. */
interface Term {
  text: string
  atWord: string
  asWord: string
  /** Set for "brand:arri". */
  field?: 'brand' | 'category'
}

function toTerm(text: string): Term {
  const [, field, value] = prefixed.exec(text) ?? []
  return field && value
    ? { text, atWord: ` ${value}`, asWord: '', field: field as Term['field'] }
    : { text, atWord: ` ${text}`, asWord: ` ${text} ` }
}

/** 0 where a term is nowhere; a name counts more than a maker or category, a word's start more than its inside. */
function termScore(entry: Entry<unknown>, { text, atWord, asWord, field }: Term): number {
  if (field) return entry[field].includes(atWord) ? 40 : 0
  if (!entry.all.includes(text)) return 0
  if (entry.name.includes(asWord)) return 50
  if (entry.name.includes(atWord)) return 40
  if (entry.all.includes(atWord)) return 25
  return text.length > 1 ? 10 : 0
}

function literalScore(entry: Entry<LibraryItem>, terms: readonly Term[], whole: string): number {
  let score = 0
  for (const term of terms) {
    const found = termScore(entry, term)
    if (!found) return 0
    score += found
  }
  // The words side by side as typed come before the same words here and there, the plainer thing before its kin.
  const bonus = terms.length > 1 && entry.name.includes(whole) ? 20 : 0
  return score / terms.length + bonus - Math.min(9, entry.name.length / 10)
}

/** Prepares the texts of all devices once, so that a keystroke only compares them. */
export function createDeviceSearch<Device extends LibraryItem>(
  devices: readonly Device[],
  /** Further words for a category, such as its name in the user's language. */
  categoryName: (category: string) => string = () => '',
): DeviceSearch<Device> {
  const categoryTexts = new Map<string, string>()
  const textOf = (...values: unknown[]) => ` ${values.map(formsOf).filter(Boolean).join(' ')} `
  const categoryText = (key: string) => {
    let text = categoryTexts.get(key)
    if (text === undefined) {
      text = key && normalizeSearchText(`${key} ${categoryName(key)}`)
      categoryTexts.set(key, text)
    }
    return text
  }
  const entries = devices.map((device): Entry<Device> => {
    const name = textOf(device.name)
    const brand = textOf(device.brand)
    const category = ` ${categoryText(device.category ?? '')} ${categoryText(device.subcategory ?? '')} `
    const others = textOf(
      device.model,
      deviceValue(device, 'type'),
      device.details,
      device.kNumber,
      ...(device.aliases ?? []),
    )
    const all = `${name}${brand}${others}${category}`
    return { device, name, brand, category, all, words: all.split(' ').filter(Boolean) }
  })
  let vocabulary: ReadonlySet<string> | undefined

  /** Typing errors, synonyms and words typed as one: each term is compared with every word once, not per device. */
  function findSimilar(terms: readonly string[]): Found<Device>[] {
    vocabulary ??= new Set(entries.flatMap(({ words }) => words))
    const scores = terms.map((term) => {
      const found = new Map<string, number>()
      for (const word of vocabulary ?? []) {
        const score = likeness(word, term)
        if (score) found.set(word, score)
      }
      return found
    })
    const matches = entries.flatMap((entry) => {
      let total = 0
      for (const [index, term] of terms.entries()) {
        const best = Math.max(0, ...entry.words.map((word) => scores[index]?.get(word) ?? 0))
        const joined = term.length >= 4 && entry.name.replaceAll(' ', '').includes(term) ? 250 : 0
        if (!best && !joined) return []
        total += Math.max(best, joined)
      }
      return [{ device: entry.device, score: total / terms.length }]
    })
    // Among likenesses only the closest were meant.
    const closest = Math.max(...matches.map(({ score }) => score)) * 0.9
    return matches.filter(({ score }) => score >= closest)
  }

  return {
    find(query, preference = () => 0) {
      const terms = tokenizeSearchQuery(query)
      if (!terms.length) return [...devices]
      const forms = terms.map(toTerm)
      const whole = ` ${terms.join(' ')}`
      let found: Found<Device>[] = []
      for (const entry of entries) {
        const score = literalScore(entry, forms, whole)
        if (score > 0) found.push({ device: entry.device, score })
      }
      // "stativ" stands in "Lampenstative", but tripods were meant as well.
      if (!found.some(({ score }) => score >= atWordStart)) {
        const similar = findSimilar(terms).filter(({ score }) => !found.length || score >= surelyRelated)
        const known = new Set(similar.map(({ device }) => device))
        found = [...similar, ...found.filter(({ device }) => !known.has(device))]
      }
      return found
        .map(({ device, score }) => ({ device, score: score + preference(device) * 1000 }))
        .sort(byScore)
        .map(({ device }) => device)
    },
  }
}
