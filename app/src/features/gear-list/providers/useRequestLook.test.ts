/*
 * Checks what requestLookOf says of gear lent by a connection: not asked yet, refused, or quoted
 * anew after a change of days. The `t` stubs mostly return the fallback text as it is, so the
 * expected words are the English defaults.
 */
import { expect, test } from 'vitest'
import type { Colleague } from '@/core/collab/useColleagues'
import { requestLookOf } from './useRequestLook'

test('gear of a connection can be requested in a shared project too, which does not say that nobody has', () => {
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'ivo', ownedGearItemId: 'lens' }
  // Leaving `colleagues` out means that they aren't known yet, and then nobody counts as out of
  // reach. An empty list makes Ivo unreachable.
  const lookOf = (isShared: boolean, colleagues?: Colleague[]) =>
    requestLookOf(lent, { states: new Map(), isShared, colleagues, t: (_key: string, text = '') => text })
  expect(lookOf(false)).toEqual({ level: 'ring', text: 'Not requested yet' })
  expect(lookOf(true)).toEqual({ text: 'Not requested yet' })
  // Taken over from the project of somebody else, whose connection Ivo is.
  expect(lookOf(false, [])).toMatchObject({ text: 'Not connected', isOutOfReach: true })
  expect(lookOf(true, [])).toBeUndefined()
  expect(
    requestLookOf({ id: 'b', type: 'rental' }, { states: new Map(), isShared: true, t: () => '' }),
  ).toBeUndefined()
})

test('gear that a colleague was refused reads so in a shared project, also without a network', () => {
  const refused = {
    id: 'a',
    type: 'shared_connected_crew',
    _sharedFromUserId: 'ivo',
    ownedGearItemId: 'dolly',
    _requestStatus: 'declined',
  }
  const t = (_key: string, text = '') => text
  const struck = { level: 'struck', isOutOfReach: true }
  // An empty map is an answer without requests, undefined is no answer yet. The refusal noted on
  // the assignment has to be read before either case returns.
  for (const states of [new Map(), undefined])
    expect(requestLookOf(refused, { states, isShared: true, colleagues: [], t })).toMatchObject(struck)
})

test('a postponed shoot leads to the quote for its new days, not to what was agreed for the old ones', () => {
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'ivo', ownedGearItemId: 'lens' }
  const shares = [{ item: { id: 'row', name: 'Lens', quantity: 1 }, assignment: lent, units: 1, left: 0 }]
  const waiting = { status: 'quoted', requestId: 'new' } as const
  // One unit is needed and none is agreed, so status and id come from `waiting`. With one unit
  // open, 1 - 0 - 1 leaves 0, and the text is the plain status name instead of a count.
  const agreed = { status: 'confirmed', requestId: 'old', agreed: 0, open: 1, waiting } as const
  const states = new Map([['ivo:lens', agreed]])
  const t = (_key: string, text = '') => text
  expect(requestLookOf(lent, { states, shares, isShared: false, t })).toMatchObject({
    level: 'half',
    text: 'Quoted',
    requestId: 'new',
  })
})
