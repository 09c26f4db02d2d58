import { afterEach, expect, test, vi } from 'vitest'
import { createSaveTimer } from './saveTimer'

afterEach(() => vi.useRealTimers())

test.each([
  ['typing in the next field', (timer: ReturnType<typeof createSaveTimer>) => timer.saveInPause()],
  ['the end of an older save', (timer: ReturnType<typeof createSaveTimer>) => timer.noteSaved(false)],
])('%s does not put off the save of what is finished', (_, happens) => {
  vi.useFakeTimers()
  const save = vi.fn()
  const timer = createSaveTimer(save)
  timer.noteChange()
  timer.saveSoon()
  timer.noteChange()
  happens(timer)
  vi.advanceTimersByTime(50)
  expect(save).toHaveBeenCalledOnce()
  // From then on, typing waits for its pause again.
  timer.cancel()
  timer.saveInPause()
  vi.advanceTimersByTime(100)
  expect(save).toHaveBeenCalledOnce()
})
