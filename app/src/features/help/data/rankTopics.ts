import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { HelpContent } from './HelpContentLoader'
import type { HelpTopic } from './helpTopic'

/** How much a word tells of a topic, by where it stands there. */
const weights = { title: 1, keywords: 0.8, subtitle: 0.6, description: 0.5, headings: 0.5, text: 0.2 }
type Place = keyof typeof weights

interface KnownTopic {
  id: string
  words: Readonly<Record<Place, readonly string[]>>
  /** Keywords of several words: whoever types all of them means just that. */
  phrases: readonly (readonly string[])[]
}

const shortestStem = 4
const endings = /(?:ungen|ung|ing|ern|ed|en|er|es|em|st|e|n|s|t)$/

/** What inflected forms have in common, in German and English: "geändert" and "ändern", "batteries" and "battery". */
function stemOf(word: string): string {
  const plain = word.replace(/ies$/, 'y').replace(/^ge(?=\p{L}{4,}(?:t|en)$)/u, '')
  const stem = plain.replace(endings, '')
  return stem !== plain && stem.length >= shortestStem ? stemOf(stem) : plain
}

const shortestPart = 5

/** Whole words count more than parts; of a German compound its second half says what it is. */
function likeness(word: string, asked: string): number {
  if (word === asked) return 1
  if (stemOf(word) === stemOf(asked)) return 0.9
  if (asked.length >= shortestPart && word.endsWith(asked)) return 0.75
  if (asked.length >= 4 && word.startsWith(asked)) return 0.6
  if (word.length >= shortestPart && (asked.endsWith(word) || asked.startsWith(word))) return 0.5
  return 0
}

const wordsOf = (texts: readonly unknown[]): string[] => [
  ...new Set(
    texts.flatMap((text) => tokenizeSearchQuery(normalizeSearchText(text).replace(/[^\p{L}\d]+/gu, ' '))),
  ),
]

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
    phrases: keywords.map((keyword) => wordsOf([keyword])).filter((words) => words.length > 1),
  }
}

const known = new WeakMap<HelpContent, readonly KnownTopic[]>()

function topicsOf(content: HelpContent): readonly KnownTopic[] {
  const topics = known.get(content) ?? [...content].map(([id, topic]) => readTopic(id, topic))
  known.set(content, topics)
  return topics
}

/** How well a topic has a word, wherever it says it best. */
function fitOf({ words }: KnownTopic, asked: string): number {
  let best = 0
  for (const [place, weight] of Object.entries(weights)) {
    if (weight <= best) continue
    for (const word of words[place as Place]) best = Math.max(best, weight * likeness(word, asked))
  }
  return best
}

/** How well each topic answers some words. A word that few topics have counts more than "project". */
export function rankTopics(content: HelpContent, question: string): ReadonlyMap<string, number> {
  const topics = topicsOf(content)
  const asked = wordsOf([question])
  const scores = new Map<string, number>()
  const rarity = new Map<string, number>()
  for (const word of asked) {
    const fits = topics.map((topic) => fitOf(topic, word))
    const sum = fits.reduce((total, fit) => total + fit, 0)
    const rare = Math.log(1 + topics.length / (1 + sum))
    rarity.set(word, rare)
    for (const [index, { id }] of topics.entries())
      scores.set(id, (scores.get(id) ?? 0) + rare * (fits[index] ?? 0))
  }
  for (const { id, phrases } of topics) {
    const meant = phrases.map((phrase) => {
      const said = phrase.map((word) => asked.find((other) => likeness(word, other) >= 0.75))
      return said.every(Boolean) ? said.reduce((sum, word) => sum + (rarity.get(word ?? '') ?? 0), 0) : 0
    })
    scores.set(id, (scores.get(id) ?? 0) + Math.max(0, ...meant) / 2)
  }
  return scores
}
