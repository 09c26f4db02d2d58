import { expect, it } from 'vitest'
import type { SyncRow } from '../syncServer'
import { createPager } from './createPager'

const rowsOf = (type: string, count: number, characters: number) =>
  Array.from({ length: count }, () => ({ type, data: 'x'.repeat(characters) }))

it('fetches thousands of small rows in few pages, and never many projects at once', async () => {
  const rows = [...rowsOf('expenses', 3000, 300), ...rowsOf('projects', 40, 100_000)].map(
    (row, index) => ({ ...row, rev: index + 1 }) as SyncRow,
  )
  const after = (rev: number, limit: number) => rows.slice(rev, rev + limit)
  const sizes: number[] = []
  const fetchPage = createPager({
    clock: { breathe: async () => {} },
    server: {
      fetchHashes: async (rev: number, limit: number) => after(rev, limit),
      async fetchRows(rev: number, limit: number) {
        sizes.push(JSON.stringify(after(rev, limit)).length)
        return after(rev, limit)
      },
    },
  } as unknown as Parameters<typeof createPager>[0])
  const found: SyncRow[] = []
  for (let hasMore = true; hasMore; ) {
    const page = await fetchPage(found.at(-1)?.rev ?? 0)
    found.push(...page.portions.flat())
    hasMore = page.hasMore
  }
  expect(found).toEqual(rows)
  expect(Math.max(...sizes)).toBeLessThan(600_000)
  expect(sizes.length).toBeLessThan(30)
})
