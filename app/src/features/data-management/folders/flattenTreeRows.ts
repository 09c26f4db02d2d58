/*
 * Walks an unknown value as a tree, depth first, and gives one row per record with each parent
 * ahead of its children. Past the limit it walks on without adding rows, so the count covers the
 * whole rest.
 */
import { isRecord } from '@/shared/utils/plain'

export interface TreeRow {
  name: string
  depth: number
  isParent: boolean
  /** "root/0/2": its place. */
  key: string
}

export const mostTreeRows = 60

/** A tree as lines; what no longer fits is counted. */
export function flattenTreeRows(
  tree: unknown,
  formatMore: (key: 'more', count: number) => string,
  limit = mostTreeRows,
) {
  const rows: TreeRow[] = []
  let truncated = 0
  const visit = (nodes: unknown, depth: number, above: string) => {
    if (!Array.isArray(nodes)) return
    // Skipped entries still use up an index: with a string at 0 and a record at 1, the first key
    // is "root/1".
    for (const [index, node] of (nodes as unknown[]).entries()) {
      if (!isRecord(node)) continue
      const key = `${above}/${index}`
      const isParent = Array.isArray(node.children) && node.children.length > 0
      if (rows.length < limit)
        rows.push({ name: typeof node.name === 'string' ? node.name : '?', depth, isParent, key })
      else truncated += 1
      visit(node.children, depth + 1, key)
    }
  }
  visit(tree, 0, 'root')
  return { rows, truncated, truncatedLabel: truncated > 0 ? formatMore('more', truncated) : null }
}
