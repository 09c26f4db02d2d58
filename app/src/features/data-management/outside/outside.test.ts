/*
 * Checks what passes between the app and Offshoot: the addresses that carry a hand-over, the
 * labels that must be readable again, and the folder for scripts on each system.
 */
import { readSourceLabel, writeSourceLabel } from '@common/sourceLabel'
import { afterEach, expect, test, vi } from 'vitest'
import { offshootCalls } from './handOff'
import { getOffshootScriptsFolder } from './scriptsFolder'

// Without this the stubbed `navigator` would stay for the tests that follow.
afterEach(() => vi.unstubAllGlobals())

test('a long hand-over is split into calls that every system takes', () => {
  // Encoded, each "Ü" takes six characters, so a folder alone is 4800 long and two pass the limit
  // of 8000. The source shares the first call with one drive, and the other two drives get a call
  // each.
  const destinations = ['Shuttle', 'Archive', 'RAID'].map((drive) => ({ drive, folder: 'Ü'.repeat(800) }))
  const calls = offshootCalls({ label: 'A001 [12345678]', destinations })
  expect(calls).toHaveLength(3)
  // Put together again, the calls must hold the source and each drive in the former order.
  const actions = calls.flatMap((call) => JSON.parse(new URL(call).searchParams.get('actions') ?? ''))
  expect(actions).toMatchObject([{ label: 'A001 [12345678]' }, ...destinations])
  expect(offshootCalls({ label: 'A001', destinations: [] })).toHaveLength(1)
})

test.each([
  { cardLabel: 'A001', kind: 'camera', sessionId: '46a3ef10-752a' },
  { cardLabel: 'MixPre [2]', kind: 'sound', sessionId: '46a3ef10-752a' },
] as const)('the label of $cardLabel leads back to its card', (card) =>
  expect(readSourceLabel(writeSourceLabel(card))).toEqual(card),
)

test.each([
  ['', 'Mozilla/5.0 (Windows NT 10.0)', '%APPDATA%\\Hedge\\Offshoot\\Scripts\\'],
  ['Linux x86_64', 'Mozilla/5.0 (X11)', '~/.config/Hedge/Offshoot/Scripts/'],
  ['MacIntel', 'Mozilla/5.0 (Macintosh)', '~/Library/Application Support/Hedge/Offshoot/Scripts/'],
])('on "%s" scripts belong into the right folder', (platform, userAgent, folder) => {
  vi.stubGlobal('navigator', { platform, userAgent })
  expect(getOffshootScriptsFolder()).toBe(folder)
})
