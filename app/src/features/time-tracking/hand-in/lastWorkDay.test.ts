/*
 * Checks which day closes a week. Planned days and the expected day are offsets from one Monday,
 * so 4 is Friday, 6 Sunday and 7 the next Monday.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import { lastWorkDay } from './lastWorkDay'

/**
 * This week runs into the next year.
 */
const monday = dayNumber('2026-12-28')

it.each([
  ['Friday without a plan', [], 4],
  ['the last planned day', [0, 1, 2], 2],
  ['Saturday where the next week begins on Monday', [0, 1, 2, 3, 4, 5, 7], 5],
  ['Sunday where the shoot ends on it', [4, 5, 6], 6],
  ['Friday where the plan runs through the weekend', [2, 3, 4, 5, 6, 7], 4],
  ['Friday where only the next week is planned', [7], 4],
])('ends the week with %s', (_, planned, last) => {
  expect(
    lastWorkDay(
      monday,
      planned.map((day) => monday + day),
    ),
  ).toBe(monday + last)
})
