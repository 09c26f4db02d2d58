import { inSlices } from '@/shared/utils/inSlices'
import { normalizeSearchText, synonymLookup } from '@/shared/utils/searchUtils'
import type { LibraryItem, Project } from '@/types'
import { getDidYouMeanWord } from '../hooks/quickSwitcherFilters'

/** The words that occur in what can be found. */
export interface Vocabulary {
  /** Normalised, the frequent ones first. */
  words: readonly string[]
  /** The same as somebody wrote them. */
  written: ReadonlyMap<string, string>
  /** All of them in one text, to look a piece up. */
  text: string
}

interface Sources {
  projects: readonly Project[]
  devices: readonly LibraryItem[]
  labels: readonly string[]
}

const keyOf = (word: string) => normalizeSearchText(word.toLowerCase())

export async function collectWords(
  { projects, devices, labels }: Sources,
  signal: AbortSignal,
): Promise<Vocabulary> {
  // Gear lists repeat their names.
  const texts = new Set<string | undefined>(labels)
  await inSlices(
    projects,
    10,
    (slice) => {
      for (const { name, client, categories, deletedAt } of slice) {
        if (deletedAt) continue
        texts.add(name).add(client)
        for (const category of categories) {
          texts.add(category.name)
          for (const item of category.items) texts.add(item.name)
        }
      }
    },
    signal,
  )
  for (const { name, brand, aliases } of devices) {
    texts.add(name).add(brand)
    for (const alias of aliases ?? []) texts.add(alias)
  }
  const counts = new Map<string, number>()
  const written = new Map<string, string>()
  await inSlices(
    [...texts],
    200,
    (slice) => {
      for (const text of slice)
        for (const word of text?.match(/\p{L}{3,}/gu) ?? []) {
          const key = keyOf(word)
          counts.set(key, (counts.get(key) ?? 0) + 1)
          if (!written.has(key)) written.set(key, word)
        }
    },
    signal,
  )
  const words = [...counts].sort((a, b) => b[1] - a[1]).map(([word]) => word)
  return { words, written, text: words.join(' ') }
}

/** The query with its unknown words replaced by the closest known ones; null when all are known or none is close. */
export function correctQuery(query: string, { words, written, text }: Vocabulary): string | null {
  let isCorrected = false
  const corrected = query.replace(/(?<![\p{L}\d])\p{L}{3,}(?![\p{L}\d])/gu, (word) => {
    const key = keyOf(word)
    if (text.includes(key) || synonymLookup.has(key)) return word
    // Two letters of four make another word.
    const meant = getDidYouMeanWord(words, key, { maxDistance: key.length < 6 ? 1 : 2 })
    if (!meant) return word
    isCorrected = true
    return written.get(meant) ?? meant
  })
  return isCorrected ? corrected : null
}
