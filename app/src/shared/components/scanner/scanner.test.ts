/*
 * Checks when a row of outlines counts as a lock, how progress is measured, and when waiting turns
 * into a timeout.
 */
import { expect, it } from 'vitest'
import type { Quad } from '@/data/scanner'
import { evaluateQuadStability, outlinesForLock } from './evaluateQuadStability'

const sheet = (x: number, size = 60): Quad => [
  { x, y: 0 },
  { x: x + size, y: 0 },
  { x: x + size, y: size },
  { x, y: size },
]
const resting = Array.from({ length: outlinesForLock }, () => sheet(10))
/**
 * The sheet of 60 by 60 fills 3,600 of these 10,000, or 36 %, well over the 15 % that is needed;
 * the stamp of 30 by 30 fills 9 % and is left out.
 */
const at = (now: number) => ({ frameArea: 10_000, lockStartedAt: 0, now })

it('locks on a sheet that holds still, and says how close it is', () => {
  expect(evaluateQuadStability(resting, at(600))).toEqual({ status: 'locked', score: 1, lockProgress: 1 })
  // One jerk moves it away from the outline before, and from the one after.
  const jerked = resting.with(4, sheet(40))
  // Ten outlines make nine pairs; the jerk at index 4 spoils two of them, so seven of nine are
  // stable.
  expect(evaluateQuadStability(jerked, at(600))).toMatchObject({ status: 'looking', lockProgress: 7 / 9 })
})

it.each([
  ['nothing', resting.map(() => null)],
  ['a stamp', resting.map(() => sheet(10, 30))],
  ['too few looks', resting.slice(1)],
])('goes on looking at %s, but not for ever', (_name, recent) => {
  expect(evaluateQuadStability(recent, at(4999))).toEqual({ status: 'looking', score: 0, lockProgress: 0 })
  expect(evaluateQuadStability(recent, at(5001)).status).toBe('timeout')
  // Without a start time there is no timeout, however late it is.
  expect(evaluateQuadStability(recent, { ...at(9000), lockStartedAt: null }).status).toBe('looking')
})
