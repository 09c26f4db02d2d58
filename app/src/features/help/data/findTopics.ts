import {
  buildDidYouMeanCorpus,
  correctQuery,
  countWords,
  type DidYouMeanCorpus,
  normalizeSearchText,
  tokenizeSearchQuery,
  withoutFillers,
} from '@/shared/utils/searchUtils'
import { type HelpContent, loadHelpContent } from './HelpContentLoader'
import { type HelpSearchResult, searchHelpContent } from './searchHelpContent'

interface Words {
  corpus: DidYouMeanCorpus
  /** What stands in front of each topic, normalised. */
  byTopic: ReadonlyMap<string, string>
}
const known = new WeakMap<HelpContent, Words>()

function wordsOf(content: HelpContent): Words {
  let words = known.get(content)
  if (!words) {
    const counts = new Map<string, Map<string, number>>()
    const byTopic = new Map<string, string>()
    for (const [id, { title, description, keywords }] of content) {
      const text = [title, description, ...keywords].join(' ')
      countWords(counts, text, 1)
      byTopic.set(id, normalizeSearchText(text))
    }
    words = { corpus: buildDidYouMeanCorpus(counts), byTopic }
    known.set(content, words)
  }
  return words
}

/** The topics that answer a question as people type it: in whole sentences, and with wrong letters. */
export async function findTopics(question: string, lang: string): Promise<HelpSearchResult[]> {
  const { corpus, byTopic } = wordsOf(await loadHelpContent(lang))
  const typed = withoutFillers(question)
  const [meant = typed] = correctQuery(typed, corpus)
  const words = tokenizeSearchQuery(meant)
  // Likeness alone finds too much among so many texts: "dark mode" sounds like "Drück mit".
  const countIn = (id: string) => words.filter((word) => byTopic.get(id)?.includes(word)).length
  const found = (await searchHelpContent(meant, lang)).map((topic) => ({ topic, count: countIn(topic.key) }))
  return found.sort((a, b) => b.count - a.count).map(({ topic }) => topic)
}
