import type { LibraryItem } from '@/types'

const isSameText = (a: unknown, b: unknown) =>
  typeof a === 'string' && typeof b === 'string' && a !== '' && a.toLowerCase() === b.toLowerCase()

type Compared = Partial<LibraryItem> | null | undefined

/** How likely `b` is the same thing as `a`; the highest score marks the most likely duplicate. */
export function scoreDeviceDuplicate(a: Compared, b: Compared): number {
  if (!a || !b) return 0
  let score = 0
  if (isSameText(a.name, b.name)) score += 10
  if (isSameText(a.brand, b.brand)) score += isSameText(a.model, b.model) ? 8 : 4
  if (a.category && a.category === b.category) score += 1
  // Of two equals the catalogue's device is kept up to date by itself.
  if (b.isStock) score += 0.5
  return score
}
