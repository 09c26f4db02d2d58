import {
  buildDidYouMeanCorpus,
  correctQuery,
  countWords,
  type DidYouMeanCorpus,
  normalizeSearchText,
  phoneticMatch,
  withoutFillers,
} from '@/shared/utils/searchUtils'
import { type HelpContent, loadHelpContent } from './HelpContentLoader'
import { joinVerbs } from './joinVerbs'
import { type HelpSearchResult, searchHelpContent } from './searchHelpContent'
import { everydayTextIn, withoutIdioms } from './wordMeanings'
import { stemOf } from './wordStems'

interface KnownWords {
  /** The words in front of the topics, by which typing errors are seen. */
  corpus: DidYouMeanCorpus
  stems: ReadonlySet<string>
}

const known = new WeakMap<HelpContent, KnownWords>()

function wordsOf(content: HelpContent, lang: string): KnownWords {
  let words = known.get(content)
  if (!words) {
    const counts = new Map<string, Map<string, number>>()
    for (const { title, description, keywords } of content.values())
      countWords(counts, [title, description, ...keywords].join(' '), 1)
    countWords(counts, everydayTextIn(lang), 1)
    const corpus = buildDidYouMeanCorpus(counts)
    words = { corpus, stems: new Set(corpus.words.map(stemOf)) }
    known.set(content, words)
  }
  return words
}

const shortWord = 4

/** Of short words many are one letter apart: "less" is no "lens", while "aku" sounds like "Akku". */
function spellWord(word: string, { corpus, stems }: KnownWords): string {
  if (stems.has(stemOf(normalizeSearchText(word)))) return word
  const [meant = word] = correctQuery(word, corpus)
  return word.length > shortWord || phoneticMatch(word, meant) ? meant : word
}

/** The topics that answer a question as people type it: in whole sentences, and with wrong letters. */
export async function findTopics(question: string, lang: string): Promise<HelpSearchResult[]> {
  const words = wordsOf(await loadHelpContent(lang), lang)
  const plain = withoutIdioms(question, lang)
  const asked = lang === 'de' ? joinVerbs(plain, (stem) => words.stems.has(stem)) : plain
  const meant = withoutFillers(asked).replace(/\p{L}+/gu, (word) => spellWord(word, words))
  return searchHelpContent(meant, lang)
}
