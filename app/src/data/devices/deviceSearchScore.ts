import type { SearchedDevice } from './deviceSearchTexts'

/** What a match is worth, by its place. */
export const worth = { kind: 60, kin: 55, word: 50, start: 40, elsewhere: 25, fact: 20, inside: 10 } as const

const digits = /\d/
const isNumber = (word: string) => /^\d+$/.test(word)

/** One way to read a word of the query. */
export interface Reading {
  text: string
  atWord: string
  asWord: string
  joined: string
  /** What the categories are worth that are called like this. */
  kinds: ReadonlyMap<string, number>
}

export interface Term {
  typed: Reading
  /** What the word may stand for as well. */
  meant: Reading[]
  /** Set for "brand:arri". */
  field?: 'brand' | 'category'
  /** Whether it is the last word: only that may still be half typed. */
  isLast: boolean
}

/** "50" is no part of "150". */
function isInside(all: string, text: string): boolean {
  let place = all.indexOf(text)
  if (!digits.test(text[0] ?? '')) return place >= 0 && text.length > 1
  while (place > 0 && digits.test(all[place - 1] ?? '')) place = all.indexOf(text, place + 1)
  return place >= 0
}

/** What the start of a word is worth: "50" is all of "50mm", and of "500" only while it is typed. */
function startWorth(text: string, { text: word, atWord }: Reading, isLast: boolean): number {
  const place = text.indexOf(atWord)
  if (place < 0) return 0
  if (isNumber(word) && !digits.test(text[place + atWord.length] ?? '')) return worth.word
  return isLast || (word.length > 1 && !isNumber(word)) ? worth.start : 0
}

function typedScore(entry: SearchedDevice, reading: Reading, isLast: boolean): number {
  const { text, asWord } = reading
  const kind = reading.kinds.get(entry.category)
  if (kind) return kind
  if (entry.all.includes(text)) {
    if (entry.name.includes(asWord)) return worth.word
    const start = startWorth(entry.name, reading, isLast)
    if (start) return start
    if (startWorth(entry.all, reading, isLast) || entry.all.includes(asWord)) return worth.elsewhere
  }
  if (entry.facts.includes(asWord)) return worth.fact
  return isInside(entry.all, text) ? worth.inside : 0
}

/** Meanings have to be there as they are: a Koffer is a "case", but no "Caselite". */
function meantScore(entry: SearchedDevice, { kinds, asWord }: Reading): number {
  const kind = kinds.get(entry.category)
  if (kind) return kind
  if (entry.name.includes(asWord)) return worth.word
  return entry.all.includes(asWord) ? worth.elsewhere : 0
}

/** How well a word of a query fits a device; 0 when it does not. */
export function termScore(
  entry: SearchedDevice,
  { typed, meant, field, isLast }: Term,
  withJoined: boolean,
): number {
  if (field) return entry[field].includes(typed.atWord) ? worth.start : 0
  let best = typedScore(entry, typed, isLast)
  if (withJoined && best < worth.start && typed.joined.length > 3 && entry.joined.includes(typed.joined))
    best = worth.start
  for (const reading of meant) best = Math.max(best, meantScore(entry, reading) * 0.9)
  return best
}
