/*
 * Follows one remembered refusal through `uploadFile`: what it holds back, and what clears it.
 */
import { expect, it, vi } from 'vitest'
import { eventBus } from '@/shared/services/eventBus'
import { uploadFile } from './uploadFile'

// Hoisted code runs before the imports, so `window` exists when those modules load.
vi.hoisted(() => vi.stubGlobal('window', new EventTarget()))

it('sends a file for which there was no room again after a while, or when somebody asks, but smaller ones at once', async () => {
  vi.useFakeTimers()
  const sent: string[] = []
  const files = {
    async upload(path: string, file: Blob) {
      sent.push(path)
      return { data: null, error: file.size > 4 ? { status: 507, message: 'Full' } : null }
    },
  }
  const send = async (path: string, text: string) =>
    (await uploadFile(files as never, path, new Blob([text]))).error?.message
  // Nine bytes exceed the four that fit. The second call gets the remembered answer, so 'film' is
  // sent once.
  expect([await send('film', 'long film'), await send('film', 'long film')]).toEqual(['Full', 'Full'])
  expect(await send('note', 'note')).toBeUndefined()
  expect(sent).toEqual(['film', 'note'])

  eventBus.publish('sync:requested')
  await send('film', 'long film')
  // The send above was refused anew, which started another pause of ten minutes; eleven end it.
  vi.advanceTimersByTime(11 * 60_000)
  await send('film', 'long film')
  expect(sent).toEqual(['film', 'note', 'film', 'film'])
  vi.useRealTimers()
})
