import { createBreather } from '@/shared/utils/inSlices'
import { scoreField, tokenizeSearchQuery, withoutFillers } from '@/shared/utils/searchUtils'
import { loadHelpContent } from './HelpContentLoader'
import type { HelpTopic, HelpTopicSection } from './helpTopic'
import { rankTopics } from './rankTopics'

export interface HelpSectionMatch {
  id: string
  title: string
  score: number
  matchedItems: NonNullable<HelpTopicSection['items']>
}

export interface HelpSearchResult extends HelpTopic {
  key: string
  _score: number
  _matchedFields: ('title' | 'description' | 'keywords')[]
  _matchedSections: HelpSectionMatch[]
}

type Match = (text: string | undefined) => number

const enoughForKeyword = 30
const enoughForItem = 20
const countedSections = 3

export function scoreHelpText(text: string | undefined, query: string): number {
  const tokens = tokenizeSearchQuery(query)
  return text && tokens.length ? scoreField(text, tokens) : 0
}

/** The text of a list entry or step by which it is found. */
function textOf(entry: unknown, names: readonly string[]): string {
  if (typeof entry === 'string') return entry
  const fields = (entry ?? {}) as Record<string, unknown>
  const named = names.map((name) => fields[name]).find((value) => typeof value === 'string' && value)
  return (named as string | undefined) ?? JSON.stringify(entry)
}

function matchSection(section: HelpTopicSection, match: Match): HelpSectionMatch {
  const { id, title, description, items = [], steps = [], content } = section
  const matchedItems = items.filter((item) => match(textOf(item, ['term', 'definition'])) > enoughForItem)
  const matchedSteps = steps.filter((step) => match(textOf(step, ['title', 'description'])) > enoughForItem)
  const score =
    2 * match(title) +
    match(description) +
    10 * (matchedItems.length + matchedSteps.length) +
    match(content) / 2
  return { id, title, score, matchedItems }
}

function matchTopic(key: string, topic: HelpTopic, match: Match): HelpSearchResult {
  const keywords = topic.keywords.filter((keyword) => match(keyword) > enoughForKeyword)
  const fields = { title: 3 * match(topic.title), description: 2 * match(topic.description) }
  // The news mention everything.
  const sections = key === 'whats-new' ? [] : topic.sections.map((section) => matchSection(section, match))
  const matched = sections.filter(({ score }) => score > 0)
  const best = matched.map(({ score }) => score).sort((a, b) => b - a)
  return {
    key,
    ...topic,
    _score:
      fields.title +
      fields.description +
      15 * keywords.length +
      best.slice(0, countedSections).reduce((sum, score) => sum + score, 0),
    _matchedFields: [
      ...(fields.title ? (['title'] as const) : []),
      ...(fields.description ? (['description'] as const) : []),
      ...(keywords.length ? (['keywords'] as const) : []),
    ],
    _matchedSections: matched,
  }
}

/**
 * The topics that fit a query, the best first. Those that only resemble it count where none has its words: among so many
 * texts "dark mode" sounds like "Drück mit". Between them the page stays smooth.
 */
export async function searchHelpContent(query: string, lang = 'en'): Promise<HelpSearchResult[]> {
  const content = await loadHelpContent(lang)
  const ranks = rankTopics(content, query, lang)
  const rankOf = ({ key }: HelpSearchResult) => ranks.get(key) ?? 0
  const told = withoutFillers(query)
  const match: Match = (text) => scoreHelpText(text, told)
  const breathe = createBreather()
  const results: HelpSearchResult[] = []
  for (const [key, topic] of content) {
    results.push(matchTopic(key, topic, match))
    await breathe()
  }
  const named = results.filter((topic) => rankOf(topic) > 0)
  return named.length
    ? named.sort((a, b) => rankOf(b) - rankOf(a))
    : results.filter(({ _score }) => _score > 0).sort((a, b) => b._score - a._score)
}
