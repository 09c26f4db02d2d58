/*
 * Scans the candidates once and keeps the closest so far; each better find tightens the bound for
 * those after it.
 */
import { damerauLevenshtein } from './similarity'

interface DidYouMeanOptions {
  maxDistance?: number
  minQueryLen?: number
}

/** The known word that comes closest to a mistyped one; of equally close ones the first. */
export function getDidYouMeanWord(
  candidates: readonly string[] | null | undefined,
  word: string,
  { maxDistance = 2, minQueryLen = 3 }: DidYouMeanOptions = {},
): string | null {
  if (!Array.isArray(candidates) || typeof word !== 'string' || word.length < minQueryLen) return null
  let best: string | null = null
  let bestDistance = Number.POSITIVE_INFINITY
  for (const candidate of candidates as readonly string[]) {
    const bound = Math.min(maxDistance, bestDistance)
    // Lengths that differ by 3 need at least 3 edits, so a bound of 2 rules the candidate out
    // unmeasured.
    if (!candidate || candidate === word || Math.abs(candidate.length - word.length) > bound) continue
    const distance = damerauLevenshtein(candidate, word, bound)
    if (distance >= bestDistance) continue
    best = candidate
    bestDistance = distance
    // Equal words were skipped above, so no later candidate can beat 1.
    if (distance === 1) break
  }
  return bestDistance <= maxDistance ? best : null
}
