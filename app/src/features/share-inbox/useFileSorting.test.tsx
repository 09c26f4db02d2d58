/*
 * Saves two photos twice, where the second one fails each time, and checks which files were
 * routed.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useFileSorting } from './useFileSorting'
import type { ShareRouting } from './useShareRouting'

test('what was saved is not saved again because another file failed', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const files = ['taxi.jpg', 'broken.jpg'].map((name) => {
    return { id: name, name, mimeType: 'image/jpeg', size: 1, receivedAt: 0, read: async () => null }
  })
  // Answers false for the broken file, which save treats as a failure just like a thrown error.
  const routeFile = vi.fn(async ({ name }: { name: string }) => name === 'taxi.jpg')
  const routing = { standing: ['receipt'], routeFile } as unknown as ShareRouting
  const { result } = renderHook(() => useFileSorting(files, routing))
  act(() => result.current.chooseForAll('receipt'))
  // Each save has its own act, so the second one reads a fresh result in which the taxi photo is
  // already hidden.
  for (const _ of ['first', 'second']) await act(async () => void (await result.current.save()))
  expect(routeFile.mock.calls.map(([{ name }]) => name)).toEqual(['taxi.jpg', 'broken.jpg', 'broken.jpg'])
})
