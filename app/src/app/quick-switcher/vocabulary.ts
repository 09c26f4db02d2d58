import { type DidYouMeanCorpus, normalizeSearchText } from '@/shared/utils/searchUtils'

/** The words of all records, and after them those of pages and commands: "calender" is corrected too. */
export function withLabels(corpus: DidYouMeanCorpus, labels: readonly string[]): DidYouMeanCorpus {
  const written = new Map(corpus.written)
  const words: string[] = []
  for (const label of labels) {
    for (const word of label.match(/\p{L}{3,}/gu) ?? []) {
      const key = normalizeSearchText(word.toLowerCase())
      if (written.has(key)) continue
      written.set(key, word)
      words.push(key)
    }
  }
  return {
    words: [...corpus.words, ...words],
    written,
    text: `${corpus.text} ${words.join(' ')}`,
  }
}
