/**
 * Counts how the pages of a comparison came out and finds their largest difference.
 */
export interface PageEntry {
  /** The file that lacks the page. */
  missingIn?: 'before' | 'after'
  hasDiff?: boolean
  diffPercent?: number
}

export interface ComparisonSummary {
  total: number
  identical: number
  different: number
  missingPages: number
  maxDiffPercent: number
}

/**
 * A missing page counts as different and as 100 percent: two equal pages, one changed by 3 percent
 * and one missing give 2 identical, 2 different and a maximum of 100.
 */
export function summarizePageDiffs(entries: readonly PageEntry[]): ComparisonSummary {
  const list = Array.isArray(entries) ? entries : []
  const missing = list.filter(({ missingIn }) => missingIn)
  const both = list.filter(({ missingIn }) => !missingIn)
  const identical = both.filter(({ hasDiff }) => !hasDiff).length
  const shares = both.map(({ diffPercent }) => Number(diffPercent) || 0)
  return {
    total: list.length,
    identical,
    different: list.length - identical,
    missingPages: missing.length,
    maxDiffPercent: Math.max(missing.length ? 100 : 0, ...shares),
  }
}
