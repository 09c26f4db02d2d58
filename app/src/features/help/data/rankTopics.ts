import { isFiller, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { HelpContent } from './HelpContentLoader'
import type { HelpTopic } from './helpTopic'
import { isSideWord, type Meanings, meaningsIn } from './wordMeanings'
import { stemOf } from './wordStems'

/** How much a word tells of a topic, by where it stands there. */
const weights = {
  title: 1.3,
  keywords: 0.8,
  questions: 0.75,
  subtitle: 0.6,
  description: 0.5,
  headings: 0.5,
  text: 0.2,
}
type Place = keyof typeof weights

interface Word {
  word: string
  stem: string
}

interface RareWord extends Word {
  /** A word that few topics have tells more than "project". */
  rarity: number
}

interface AskedWord extends RareWord {
  /** The stems of other words for the same thing. */
  meanings: ReadonlySet<string>
}

interface KnownTopic {
  id: string
  words: Readonly<Record<Place, readonly Word[]>>
  /** What people say in several words: whoever says nearly the same means this topic. */
  phrases: readonly (readonly RareWord[])[]
}

interface KnownTopics {
  topics: readonly KnownTopic[]
  rarityOf: (word: Word) => number
}

const phraseWeight = 0.7
const sideWeight = 0.5
const fillerWeight = 0.3
const otherTense = 0.75
const synonymLikeness = 0.4
const shortestHalf = 3
const shortestPart = 5
const shortestEnd = 4

/** Of a German compound its second half says what it is. "Light" is no part of "flight". */
const isHalfOf = (half: string, word: string) =>
  word.length >= half.length + shortestHalf && word.endsWith(half)

/** Whole words count more than parts. */
function likeness({ word, stem }: Word, asked: Word): number {
  if (word === asked.word) return 1
  // Who asks for what is "gelöscht" wants it back, who asks how to "löschen" doesn't.
  if (stem === asked.stem) return word.startsWith('ge') === asked.word.startsWith('ge') ? 0.9 : otherTense
  if (asked.word.length >= shortestPart && isHalfOf(asked.word, word)) return 0.75
  if (asked.word.length >= shortestEnd && word.startsWith(asked.word)) return 0.6
  if (stem.length >= shortestEnd && isHalfOf(stem, asked.stem)) return 0.5
  if (word.length >= shortestPart && asked.word.startsWith(word)) return 0.5
  return 0
}

const splitText = (text: unknown) =>
  tokenizeSearchQuery(
    normalizeSearchText(text)
      .replace(/['’]/g, '')
      .replace(/[^\p{L}\d]+/gu, ' '),
  )

const wordsOf = (texts: readonly unknown[]): Word[] =>
  [...new Set(texts.flatMap(splitText))].map((word) => ({ word, stem: stemOf(word) }))

export const textsIn = (value: unknown): string[] => {
  if (typeof value === 'string') return [value]
  return value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : []
}

function readWords(id: string, topic: HelpTopic): KnownTopic['words'] {
  const { title, subtitle, description, keywords, questions, words, sections } = topic
  return {
    title: wordsOf([title]),
    keywords: wordsOf(keywords),
    questions: wordsOf([...questions, words]),
    subtitle: wordsOf([subtitle]),
    description: wordsOf([description]),
    headings: wordsOf(sections.map((section) => section.title)),
    // The news mention everything.
    text: id === 'whats-new' ? [] : wordsOf(textsIn(sections)),
  }
}

function weightOf(word: string, stem: string): number {
  if (isFiller(word)) return fillerWeight
  return isSideWord(stem) ? sideWeight : 1
}

function readTopics(content: HelpContent): KnownTopics {
  const wordsOfTopics = new Map([...content].map(([id, topic]) => [id, readWords(id, topic)]))
  const counts = new Map<string, number>()
  for (const words of wordsOfTopics.values()) {
    const stems = new Set(Object.values(words).flatMap((place) => place.map(({ stem }) => stem)))
    for (const stem of stems) counts.set(stem, (counts.get(stem) ?? 0) + 1)
  }
  const rarityOf = ({ word, stem }: Word) =>
    Math.log(1 + content.size / (1 + (counts.get(stem) ?? 0))) * weightOf(word, stem)
  const readPhrase = (phrase: string): RareWord[] =>
    wordsOf([phrase]).map((word) => ({ ...word, rarity: rarityOf(word) }))
  const topics = [...wordsOfTopics].map(([id, words]) => {
    const { title, keywords, questions } = content.get(id) as HelpTopic
    return { id, words, phrases: [title, ...keywords, ...questions].map(readPhrase) }
  })
  return { topics, rarityOf }
}

const known = new WeakMap<HelpContent, KnownTopics>()

function topicsOf(content: HelpContent): KnownTopics {
  const topics = known.get(content) ?? readTopics(content)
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
    for (const word of words[place as Place]) {
      const like = likeness(word, asked) || (asked.meanings.has(word.stem) ? synonymLikeness : 0)
      best = Math.max(best, weight * like)
    }
  }
  return best
}

const wholeOf = (words: readonly RareWord[]) => words.reduce((sum, { rarity }) => sum + rarity, 0)

/** 1 when a phrase says just what is asked, 0 when it has none of its words. */
function closeness(phrase: readonly RareWord[], asked: readonly AskedWord[]): number {
  let shared = 0
  for (const word of asked) {
    let best = 0
    for (const said of phrase)
      best = Math.max(best, likeness(said, word) * Math.sqrt(word.rarity * said.rarity))
    shared += best
  }
  return shared && shared / Math.sqrt(wholeOf(asked) * wholeOf(phrase))
}

/** How well each topic answers some words. */
export function rankTopics(
  content: HelpContent,
  question: string,
  lang: string,
): ReadonlyMap<string, number> {
  const { topics, rarityOf } = topicsOf(content)
  const meanings = meaningsIn(lang)
  const asked = wordsOf([question]).map((word) => ({
    ...word,
    rarity: rarityOf(word),
    meanings: meaningsOf(word.stem, meanings),
  }))
  const telling = asked.filter(({ word }) => !isFiller(word))
  return new Map(
    topics.map((topic) => {
      const named = (telling.length ? telling : asked).reduce(
        (sum, word) => sum + word.rarity * fitOf(topic, word),
        0,
      )
      const said = named && Math.max(...topic.phrases.map((phrase) => closeness(phrase, asked)))
      return [topic.id, named + phraseWeight * wholeOf(asked) * said]
    }),
  )
}
