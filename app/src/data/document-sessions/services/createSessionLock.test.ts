/*
 * Checks that leaving a document while the browser's answer is still due neither blocks the same
 * session nor a later one.
 */
import { expect, it } from 'vitest'
import { createSessionLock, type WindowLocks } from './createSessionLock'

/** The locks of a browser, which answers a moment later. */
function createBrowser(): WindowLocks {
  let isTaken = false
  return {
    async request(_, _how, use) {
      await Promise.resolve()
      if (isTaken) return use(null)
      isTaken = true
      // Waits until the holder's promise resolves, which happens on release; a refused or
      // abandoned request returns undefined and frees the lock at once.
      await use({})
      isTaken = false
    },
  }
}

it('keeps nobody from a document that they left and opened again while the browser was still asked', async () => {
  const locks = createBrowser()
  const open = () =>
    createSessionLock('invoice', 'i', { openClient: async () => null, label: 'Laptop', locks })
  const first = open()
  void first.start()
  void first.release()
  await first.start()
  expect(first.getStatus().state).toBe('held')
  await first.release()

  // Here the release comes before the answer, so the late grant has to be given back for `next` to
  // get it.
  const left = open()
  const asked = left.start()
  await left.release()
  await asked
  const next = open()
  await next.start()
  expect(next.getStatus().state).toBe('held')
})
