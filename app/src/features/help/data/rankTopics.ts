import { normalizeSearchText, tokenizeSearchQuery, withoutFillers } from '@/shared/utils/searchUtils'
import type { HelpContent } from './HelpContentLoader'
import type { HelpTopic } from './helpTopic'
import { isSideWord, type Meanings, meaningsIn } from './wordMeanings'
import { stemOf } from './wordStems'

/** How much a word tells of a topic, by where it stands there. */
const weights = { title: 1.3, keywords: 0.8, subtitle: 0.6, description: 0.5, headings: 0.5, text: 0.2 }
type Place = keyof typeof weights

interface Word {
  word: string
  stem: string
}

interface AskedWord extends Word {
  /** The stems of other words for the same thing. */
  meanings: ReadonlySet<string>
}

interface KnownTopic {
  id: string
  words: Readonly<Record<Place, readonly Word[]>>
  /** Keywords of several words: whoever types all of them means just that. */
  phrases: readonly (readonly Word[])[]
}

const enoughForPhrase = 0.7
const enoughToKnow = 0.7
const sideWeight = 0.5
const shortestPart = 5
const shortestEnd = 4

/** Whole words count more than parts; of a German compound its second half says what it is. */
function likeness({ word, stem }: Word, asked: AskedWord): number {
  if (word === asked.word) return 1
  if (stem === asked.stem) return 0.9
  if (asked.word.length >= shortestPart && word.endsWith(asked.word)) return 0.75
  if (asked.meanings.has(stem)) return 0.6
  if (asked.word.length >= shortestEnd && word.startsWith(asked.word)) return 0.6
  if (stem.length >= shortestEnd && asked.stem.endsWith(stem)) return 0.5
  if (word.length >= shortestPart && asked.word.startsWith(word)) return 0.5
  return 0
}

const wordsOf = (texts: readonly unknown[]): Word[] =>
  [
    ...new Set(
      texts.flatMap((text) => tokenizeSearchQuery(normalizeSearchText(text).replace(/[^\p{L}\d]+/gu, ' '))),
    ),
  ].map((word) => ({ word, stem: stemOf(word) }))

const textsIn = (value: unknown): string[] => {
  if (typeof value === 'string') return [value]
  return value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : []
}

function readTopic(id: string, topic: HelpTopic): KnownTopic {
  const { title, subtitle, description, keywords, sections } = topic
  return {
    id,
    words: {
      title: wordsOf([title]),
      keywords: wordsOf(keywords),
      subtitle: wordsOf([subtitle]),
      description: wordsOf([description]),
      headings: wordsOf(sections.map((section) => section.title)),
      text: id === 'whats-new' ? [] : wordsOf(textsIn(sections)),
    },
    phrases: keywords
      .map((keyword) => wordsOf([withoutFillers(keyword)]))
      .filter((words) => words.length > 1),
  }
}

const known = new WeakMap<HelpContent, readonly KnownTopic[]>()

function topicsOf(content: HelpContent): readonly KnownTopic[] {
  const topics = known.get(content) ?? [...content].map(([id, topic]) => readTopic(id, topic))
  known.set(content, topics)
  return topics
}

const none: ReadonlySet<string> = new Set()

/** What else a word is called; a compound that has no entry is what its second half says. */
function meaningsOf(stem: string, meanings: Meanings): ReadonlySet<string> {
  for (let start = 0; start <= stem.length - shortestEnd; start++) {
    const found = meanings.get(stem.slice(start))
    if (found) return found
  }
  return meanings.get(stem) ?? none
}

/** How well a topic has a word, wherever it says it best. */
function fitOf({ words }: KnownTopic, asked: AskedWord): number {
  let best = 0
  for (const [place, weight] of Object.entries(weights)) {
    if (weight <= best) continue
    for (const word of words[place as Place]) best = Math.max(best, weight * likeness(word, asked))
  }
  return best
}

/** How well each topic answers some words. A word that few topics have counts more than "project". */
export function rankTopics(
  content: HelpContent,
  question: string,
  lang: string,
): ReadonlyMap<string, number> {
  const topics = topicsOf(content)
  const meanings = meaningsIn(lang)
  const asked = wordsOf([question]).map((word) => ({ ...word, meanings: meaningsOf(word.stem, meanings) }))
  const scores = new Map<string, number>()
  const rarity = new Map<AskedWord, number>()
  for (const word of asked) {
    const named = topics.map((topic) => fitOf(topic, { ...word, meanings: none }))
    // A word that topics use themselves needs no other, which would only lead elsewhere.
    const isKnown = Math.max(...named) >= enoughToKnow
    const fits = isKnown ? named : topics.map((topic) => fitOf(topic, word))
    const sum = fits.reduce((total, fit) => total + fit, 0)
    const rare = Math.log(1 + topics.length / (1 + sum)) * (isSideWord(word.stem) ? sideWeight : 1)
    rarity.set(word, rare)
    for (const [index, { id }] of topics.entries())
      scores.set(id, (scores.get(id) ?? 0) + rare * (fits[index] ?? 0))
  }
  for (const { id, phrases } of topics) {
    const meant = phrases.map((phrase) => {
      const said = phrase.map((word) => asked.find((other) => likeness(word, other) >= enoughForPhrase))
      return said.every((word) => word !== undefined)
        ? said.reduce((sum, word) => sum + (rarity.get(word) ?? 0), 0)
        : 0
    })
    scores.set(id, (scores.get(id) ?? 0) + Math.max(0, ...meant) / 2)
  }
  return scores
}
