import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fieldGroups } from '../fieldGroups'
import type { RoomLine } from '../presence/roomLine'
import { createEntityLocks, keepsLock } from './createEntityLocks'

const start = 'project.shootSchedule.shoot:p1.start'
const end = 'project.shootSchedule.shoot:p1.end'

/** Pages whose messages arrive when the test delivers them. "a/2" is another window of "a". */
function openPages(...ids: string[]) {
  const waiting: (() => void)[] = []
  const ears = new Map<string, (message: Record<string, unknown>) => void>()
  const joins = new Map<string, () => void>()
  const pages = ids.map((instanceId) => {
    const line: RoomLine = {
      hear: (_event, listener) => {
        ears.set(instanceId, listener)
        return () => ears.delete(instanceId)
      },
      send: (_event, message) => {
        for (const [id, listener] of ears) {
          if (id !== instanceId) waiting.push(() => listener({ ...message }))
        }
      },
      onJoined: (listener) => {
        joins.set(instanceId, listener)
        return () => {}
      },
    }
    const self = { uid: `user-${instanceId.split('/')[0]}`, instanceId }
    const mayHold = (uid: string) => uid !== 'user-viewer'
    return createEntityLocks({ line, self, groupOf: fieldGroups.getGroupMembers, mayHold })
  })
  const deliver = () => {
    for (let message = waiting.shift(); message; message = waiting.shift()) message()
  }
  type Page = (typeof pages)[0]
  /** The connection of a page is gone with all that was on its way, and comes back. */
  const reconnect = (id: string) => {
    waiting.length = 0
    joins.get(id)?.()
  }
  return { pages: pages as [Page, Page, Page], deliver, ears, reconnect }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['the one who holds it', { instanceId: 'b', isSettled: true }, { instanceId: 'a', isSettled: false }],
  [
    'the lower id at the same moment',
    { instanceId: 'a', isSettled: false },
    { instanceId: 'b', isSettled: false },
  ],
])('leaves a field to %s', (_who, winner, loser) => {
  expect(keepsLock(winner, loser)).toBe(true)
  expect(keepsLock(loser, winner)).toBe(false)
})

it('agrees on one holder when two pages take fields of one group at once', () => {
  const { pages, deliver } = openPages('a', 'b')
  const [a, b] = pages
  a.claim(start)
  b.claim(end)
  deliver()
  expect(a.findHolder(start)).toBeUndefined()
  expect(b.findHolder(end)?.instanceId).toBe('a')
})

it('frees a field when its holder leaves it, stops typing or falls silent', () => {
  const { pages, deliver, ears, reconnect } = openPages('a', 'b')
  const [a, b] = pages
  const take = () => {
    a.claim(start)
    deliver()
    expect(b.findHolder(end)?.uid).toBe('user-a')
  }
  take()
  a.release()
  deliver()
  expect(b.findHolder(end)).toBeUndefined()
  take()
  a.release()
  reconnect('a')
  deliver()
  expect(b.findHolder(end)).toBeUndefined()
  take()
  vi.advanceTimersByTime(10_000)
  deliver()
  expect(b.findHolder(end)).toBeUndefined()
  take()
  ears.delete('a')
  a.close()
  vi.advanceTimersByTime(15_000)
  expect(b.findHolder(end)).toBeUndefined()
})

it('keeps a field from others, but not from the other windows of whoever edits it', () => {
  const { pages, deliver } = openPages('a/1', 'b', 'a/2')
  const [a, b, second] = pages
  b.claim(start) // At the same moment, and so in vain.
  a.claim(start)
  deliver()
  expect(second.findHolder(start)).toBeUndefined()
  second.claim(end)
  deliver()
  a.release()
  deliver()
  expect(a.findHolder(start)).toBeUndefined()
  expect(b.findHolder(start)?.instanceId).toBe('a/2')
  expect(b.findHolderBelow('project.shootSchedule.')?.uid).toBe('user-a')
})

it('lets nobody hold a field who only reads the project', () => {
  const { pages, deliver } = openPages('viewer', 'b')
  pages[0].claim(start)
  deliver()
  expect(pages[1].findHolder(start)).toBeUndefined()
})
