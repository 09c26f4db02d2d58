/*
 * Swaps the comparison for a stub that notes each page it draws, loads the worker on a fake self,
 * and checks that only the last of several quick requests is drawn.
 */
import { expect, it, vi } from 'vitest'

const drawn: number[] = []
vi.mock('./openComparison', () => ({
  openComparison: async () => ({
    findPairs: () => [1, 2, 3, 4].map((number) => ({ before: number, after: number })),
    comparePair: () => ({ hasDiff: true, diffPercent: 1, places: [] }),
    show({ before }: { before: number }) {
      drawn.push(before)
      return { before: null, after: null, over: null }
    },
  }),
}))

it('draws only the last page of those that were asked for in a hurry', async () => {
  const replies: { type: string; shown?: { index: number } }[] = []
  const worker = {
    postMessage: (reply: (typeof replies)[number]) => void replies.push(reply),
  } as unknown as Worker
  vi.stubGlobal('self', worker)
  await import('./compare.worker')
  const send = (data: object) => worker.onmessage?.({ data } as MessageEvent)
  send({ type: 'open', files: [], highlight: [0, 0, 0] })
  await vi.waitFor(() => expect(replies.at(-1)?.type).toBe('done'))
  for (const index of [1, 2, 3]) send({ type: 'show', index })
  await vi.waitFor(() => expect(replies.at(-1)?.shown?.index).toBe(3))
  // Indexes count the four pairs from 0, so index 3 is page 4. A 2 or 3 here would mean that an
  // overtaken request was drawn as well.
  expect(drawn).toEqual([4])
  vi.unstubAllGlobals()
})
