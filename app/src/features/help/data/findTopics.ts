import {
  buildDidYouMeanCorpus,
  correctQuery,
  countWords,
  type DidYouMeanCorpus,
  withoutFillers,
} from '@/shared/utils/searchUtils'
import { type HelpContent, loadHelpContent } from './HelpContentLoader'
import { type HelpSearchResult, searchHelpContent } from './searchHelpContent'

const known = new WeakMap<HelpContent, DidYouMeanCorpus>()

/** The words in front of the topics, by which typing errors are seen. */
function corpusOf(content: HelpContent): DidYouMeanCorpus {
  let corpus = known.get(content)
  if (!corpus) {
    const counts = new Map<string, Map<string, number>>()
    for (const { title, description, keywords } of content.values())
      countWords(counts, [title, description, ...keywords].join(' '), 1)
    corpus = buildDidYouMeanCorpus(counts)
    known.set(content, corpus)
  }
  return corpus
}

/** The topics that answer a question as people type it: in whole sentences, and with wrong letters. */
export async function findTopics(question: string, lang: string): Promise<HelpSearchResult[]> {
  const content = await loadHelpContent(lang)
  const typed = withoutFillers(question)
  const [meant = typed] = correctQuery(typed, corpusOf(content))
  return searchHelpContent(meant, lang)
}
