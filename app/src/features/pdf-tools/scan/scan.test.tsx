import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { cutPaper, filterScan } from '@/data/scanner'
import { mostScanPages, noScanPages, type ScanPage, scanPagesReducer } from './scanPages'
import { usePageFilter } from './usePageFilter'
import { useScan } from './useScan'

vi.mock('@/data/scanner', () => ({
  cutPaper: vi.fn(),
  filterScan: vi.fn(),
  startPaperFinder: async () => {},
}))
const pageOf = (id: string, facts: Partial<ScanPage> = {}): ScanPage => ({
  id,
  imageBlob: new Blob([id]),
  ...facts,
})

it('keeps the pages in order, and no more than a scan can have', () => {
  const full = {
    ...noScanPages,
    pages: Array.from({ length: mostScanPages }, (_, index) => pageOf(`${index}`)),
  }
  expect(scanPagesReducer(full, { type: 'add', page: pageOf('x') })).toBe(full)
  const four = { ...noScanPages, pages: ['A', 'B', 'C', 'D'].map((id) => pageOf(id)) }
  const idsAfter = (...[action]: [Parameters<typeof scanPagesReducer>[1]]) =>
    scanPagesReducer(four, action)
      .pages.map(({ id }) => id)
      .join('')
  expect(idsAfter({ type: 'reorder', from: 0, to: 2 })).toBe('BCAD')
  expect(idsAfter({ type: 'remove', id: 'B' })).toBe('ACD')
  expect(idsAfter({ type: 'undoLast' })).toBe('ABC')
  const restored = scanPagesReducer(noScanPages, { type: 'restore', pages: four.pages })
  expect(restored.restored).toBe(true)
  expect(scanPagesReducer(restored, { type: 'consumeRestoreFlag' }).restored).toBe(false)
})

const answers: ((picture: Blob) => void)[] = []
beforeEach(() => {
  answers.length = 0
  vi.mocked(filterScan)
    .mockReset()
    .mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
})

it('has a picture to show until its paper is cut out, and goes on after one that cannot be read', async () => {
  vi.mocked(filterScan).mockImplementation(async (sheet) => sheet)
  const cuts: { resolve: (sheet: Blob) => void; reject: (error: Error) => void }[] = []
  vi.mocked(cutPaper).mockImplementation(
    () => new Promise((resolve, reject) => cuts.push({ resolve, reject })),
  )
  const { result } = renderHook(() => useScan())
  const broken = new Blob(['broken'])
  const good = new Blob(['good'])
  const onPage = vi.fn()
  await act(async () => {
    for (const photo of [broken, good]) void result.current.addShot({ photo, corners: null }, onPage)
  })
  expect(result.current.taking).toEqual([broken, good])
  await act(async () => cuts[0]?.reject(new Error('unreadable')))
  expect([result.current.taking, result.current.pages]).toEqual([[good], []])
  const sheet = new Blob(['sheet'])
  await act(async () => cuts[1]?.resolve(sheet))
  expect([result.current.taking, result.current.isBusy]).toEqual([[], false])
  expect(result.current.pages).toMatchObject([{ imageBlob: sheet, photoBlob: good }])
  expect(onPage.mock.calls).toEqual([[result.current.pages[0]?.id]])
})

it('shows the filter that was chosen last, however long an earlier one takes', async () => {
  const onUpdate = vi.fn()
  const { result } = renderHook(() => usePageFilter(pageOf('a'), 'view', true, onUpdate))
  act(() => result.current.commitFilter('bw'))
  act(() => result.current.commitFilter('color'))
  const slow = new Blob(['bw'])
  const quick = new Blob(['color'])
  await act(async () => answers[1]?.(quick))
  await act(async () => answers[0]?.(slow))
  expect(onUpdate.mock.calls.filter(([, patch]) => patch.imageBlob)).toEqual([['a', { imageBlob: quick }]])
})

it('renders once after a slider has moved', () => {
  vi.useFakeTimers()
  const source = new Blob(['sheet'])
  const { rerender } = renderHook(
    ({ brightness }) =>
      usePageFilter(pageOf('a', { filterSourceBlob: source, brightness }), 'edit', true, () => {}),
    { initialProps: { brightness: 0 } },
  )
  for (const brightness of [5, 10, 15, 20]) rerender({ brightness })
  expect(filterScan).not.toHaveBeenCalled()
  vi.advanceTimersByTime(200)
  expect(vi.mocked(filterScan).mock.calls).toEqual([[source, 'auto', { brightness: 20, contrast: 0 }]])
  vi.useRealTimers()
})
