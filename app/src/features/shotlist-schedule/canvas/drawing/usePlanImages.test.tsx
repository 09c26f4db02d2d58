/*
 * Checks that a picture which can't be read at first still reaches the hook's map later, after
 * some seconds or when the browser comes online.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { usePlanImages } from './usePlanImages'

const readImage = vi.hoisted(() => vi.fn())
vi.mock('@/data/cloud-storage', () => ({ readImage }))

beforeEach(() => {
  vi.useFakeTimers()
  // A plain string stands for the decoded bitmap, so the last check can compare it directly.
  vi.stubGlobal('createImageBitmap', async () => 'the drawing')
  readImage.mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const src = '{OPFS}:images/groundplan.webp'
const nodes = [{ properties: { src } }] as FloorPlanNode[]

it.each([
  ['a colleague is still sending it', () => vi.advanceTimersByTimeAsync(4000)],
  ['the network was away', async () => void window.dispatchEvent(new Event('online'))],
])('shows the picture below an open plan later, as %s', async (_why, later) => {
  const { result } = renderHook(() => usePlanImages(nodes))
  // Advancing by zero lets pending promises settle, so the first empty read is over before the
  // size is checked.
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(result.current.size).toBe(0)

  readImage.mockResolvedValue(new Blob(['picture']))
  await act(later)
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(result.current.get(src)).toBe('the drawing')
})
