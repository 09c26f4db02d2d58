import { beforeEach, expect, it, vi } from 'vitest'
import { setRecordOwner } from '@/data/auth'
import { endInitialLoads, endSync, expectSync } from '@/data/sync/listeners/initialLoads'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { waitForNumbers } from './canAskForNumbers'

vi.mock(import('@/data/auth/authState'), async (original) => ({
  ...(await original()),
  getCurrentUid: () => 'mira',
}))

beforeEach(() => {
  vi.useFakeTimers()
  return () => {
    setRecordOwner(null)
    endSync()
  }
})

it('waits for numbers until everything of the account is here', async () => {
  const answer = vi.fn()
  void waitForNumbers().then(answer)
  // As after a sign-in: the owner is told a moment before sync begins.
  setRecordOwner('mira')
  expectSync('mira')
  await vi.advanceTimersByTimeAsync(5000)
  expect(answer).not.toHaveBeenCalled()
  endInitialLoads('mira', true)
  updatePublicStatus()
  await vi.advanceTimersByTimeAsync(0)
  expect(answer).toHaveBeenCalledWith(true)
})

const loseNetwork = () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
}

it.each([
  ['the network goes', loseNetwork],
  ['nothing is heard for long', () => vi.advanceTimersByTime(15_000)],
])('gives up waiting for numbers when %s', async (_when, happen) => {
  const answer = vi.fn()
  void waitForNumbers().then(answer)
  await vi.advanceTimersByTimeAsync(100)
  expect(answer).not.toHaveBeenCalled()
  happen()
  await vi.advanceTimersByTimeAsync(0)
  expect(answer).toHaveBeenCalledWith(false)
})
