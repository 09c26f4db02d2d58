import type { Category } from '@/types'
import { levenshtein } from './levenshtein'

export interface DuplicateMatch {
  itemId: string
  itemName: string
  categoryId: string
  categoryName: string
  /** 1 for the same name, less for a similar one. */
  score: number
  matchType: 'exact' | 'fuzzy'
}

/** How alike two names have to be: below this they are mostly different things. */
const threshold = 0.8

const normalizeName = (name: unknown): string =>
  typeof name === 'string'
    ? name
        .normalize('NFKD')
        .replace(/\p{M}/gu, '')
        .toLowerCase()
        .replace(/[^\p{L}\p{N}]+/gu, ' ')
        .trim()
    : ''

const numbersIn = (text: string) => text.match(/\d+/g)?.join() ?? ''

/** A 25 mm and a 35 mm lens are no duplicates, however alike their names are. */
function similarity(a: string, b: string): number {
  const length = Math.max(a.length, b.length)
  if (Math.abs(a.length - b.length) > length * (1 - threshold) || numbersIn(a) !== numbersIn(b)) return 0
  return 1 - levenshtein(a, b) / length
}

/** The rows that a name would double, the most alike first. */
export function findDuplicateGearItems(
  name: string,
  categories: readonly Category[],
  { excludeItemId, excludeCategoryId }: { excludeItemId?: string; excludeCategoryId?: string } = {},
): DuplicateMatch[] {
  const wanted = normalizeName(name)
  if (!wanted) return []
  const matches: DuplicateMatch[] = []
  for (const category of categories) {
    if (excludeCategoryId && category.id === excludeCategoryId) continue
    for (const item of category.items) {
      if (excludeItemId && item.id === excludeItemId) continue
      const other = normalizeName(item.name)
      if (!other) continue
      const score = other === wanted ? 1 : similarity(wanted, other)
      if (score < threshold) continue
      matches.push({
        itemId: item.id,
        itemName: item.name,
        categoryId: category.id,
        categoryName: category.name,
        score,
        matchType: other === wanted ? 'exact' : 'fuzzy',
      })
    }
  }
  return matches.sort((a, b) => b.score - a.score)
}
