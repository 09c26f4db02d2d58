/*
 * Checks how the channels fall back on each other: `muted` alone answers for both, until a change
 * for the bell also writes down what the device had, and from then on each goes its own way.
 */
import { expect, it } from 'vitest'
import { mutedIn, withMuted } from './mutedKinds'

it('keeps what an older version has muted, and switches one kind in one place alone', () => {
  const older = { muted: ['projects'] }
  expect(mutedIn(older, 'bell')).toEqual(['projects', 'comments', 'invites'])
  const heard = { ...older, ...withMuted(older, 'bell', 'comments', false) }
  expect(mutedIn(heard, 'bell')).toEqual(['projects', 'invites'])
  expect(mutedIn(heard, 'device')).toEqual(['projects', 'comments', 'invites'])
  const quiet = { ...heard, ...withMuted(heard, 'device', 'gear', true) }
  expect(mutedIn(quiet, 'bell')).toEqual(['projects', 'invites'])
  expect(mutedIn(quiet, 'device')).toContain('gear')
})
