import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { installPendingUploads, toPendingUploadRef } from '@/data/sync'
import { usePendingUploadUrl } from './usePendingUploadUrl'

it('shows the waiting copy, and releases its address even when it comes too late', async () => {
  const waiting = new Map<string, (blob: Blob) => void>()
  installPendingUploads((key) => new Promise((resolve) => waiting.set(key, resolve)))
  const released = vi.spyOn(URL, 'revokeObjectURL').mockImplementation(() => {})
  let made = 0
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => `blob:${++made}`)
  const arrive = (key: string) => act(async () => waiting.get(key)?.(new Blob(['x'])))

  const { result, rerender } = renderHook(({ reference }) => usePendingUploadUrl(reference), {
    initialProps: { reference: toPendingUploadRef('a') },
  })
  expect(result.current).toBeNull()
  await arrive('a')
  expect(result.current).toBe('blob:1')
  rerender({ reference: toPendingUploadRef('b') })
  expect([result.current, released.mock.calls.length]).toEqual([null, 1])
  rerender({ reference: 'https://files.example/b.webp' })
  expect(result.current).toBe('https://files.example/b.webp')
  await arrive('b')
  expect(released.mock.calls.flat()).toEqual(['blob:1', 'blob:2'])
})
