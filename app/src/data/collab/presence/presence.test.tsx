import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createCursors } from './createCursors'
import { createPresence } from './createPresence'
import { anchorCursor, resolveCursorPosition } from './cursorAnchor'
import type { RoomLine } from './roomLine'

const self = { uid: 'mira', instanceId: 'a' }
const other = { uid: 'ivo', instanceId: 'b' }

/** One page's end of the line: what it says, and how others reach it. */
function openLine() {
  const said: Record<string, unknown>[] = []
  let ear = (_message: Record<string, unknown>) => {}
  const line: RoomLine = {
    hear: (_event, listener) => {
      ear = listener
      return () => {}
    },
    send: (_event, message) => void said.push({ ...message }),
    onJoined: () => () => {},
  }
  return { line, said, tell: (message: object) => ear({ ...other, ...message }) }
}

function element(attributes: Record<string, string>, [x, y, width, height]: number[]) {
  const made = document.createElement('div')
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, value)
  made.getBoundingClientRect = () => new DOMRect(x, y, width, height)
  return made
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['the beginning of a field keeps its pixels', 130, [0, 400], 30],
  ['its end keeps the distance to the end', 280, [0, 400], 380],
  ['a pointer just outside belongs to the edge', 90, [0, 400], 0],
  ['a narrow one takes what fits', 180, [0, 100], 50],
])('%s on another screen', (_what, pointer, [x, width], left) => {
  const there = element({ 'data-cursor-anchor': 'project.notes' }, [100, 50, 200, 40])
  const text = there.appendChild(document.createElement('i'))
  const anchor = anchorCursor(text, pointer, 60)
  expect(anchor).toMatchObject({ id: 'project.notes', oy: 10, aw: 200, ah: 40 })
  const page = element({}, [0, -300, 500, 2000])
  const here = element({}, [x as number, 0, width as number, 40])
  expect(anchor && resolveCursorPosition(page, here, anchor)).toEqual({ left, top: 310 })
})

it('points at nothing where no element is marked or visible', () => {
  expect(anchorCursor(document.createElement('i'), 1, 1)).toBeNull()
  expect(anchorCursor(element({ 'data-row-id': 'r' }, [0, 0, 0, 0]), 1, 1)).toBeNull()
})

it('tells ten places a second at most, the last one always, and forgets pointers that rest', () => {
  const { line, said, tell } = openLine()
  const cursors = createCursors(line, self)
  const at = (ox: number) => ({ id: 'x', dx: 0, dy: 0, ox, oy: 0, aw: 1000, ah: 10 })
  for (let moved = 1; moved <= 100; moved++) {
    cursors.point(at(moved))
    vi.advanceTimersByTime(10)
  }
  vi.advanceTimersByTime(500)
  expect(said.length).toBeLessThanOrEqual(12)
  expect(said.at(-1)).toMatchObject({ ...self, anchor: at(100) })

  tell({ anchor: at(5) })
  expect(cursors.getCursors()).toEqual([{ ...other, anchor: at(5) }])
  tell({ anchor: { id: 'x', dx: 'wide' } })
  expect(cursors.getCursors()).toEqual([])
  tell({ anchor: at(5) })
  vi.advanceTimersByTime(6000)
  expect(cursors.getCursors()).toEqual([])
})

it('keeps saying that somebody is there while the others change places all the time', () => {
  const { line, said, tell } = openLine()
  const presence = createPresence(line, self, { onNewcomer: () => {}, onGone: () => {} })
  tell({ focus: 'project.name' })
  expect(presence.getRemoteFocusMap().get('project.name')?.uid).toBe('ivo')
  said.length = 0
  for (let second = 0; second < 12; second++) {
    tell({ focus: `row-${second}` })
    vi.advanceTimersByTime(1000)
  }
  expect(said.length).toBeGreaterThanOrEqual(2)
  presence.close()
})
