/*
 * Checks which weeks openWeeksOf finds, with how many hours, and from which day they count as
 * overdue.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { HandedInWeek } from '@/data/records/timesheetProjects'
import { openWeeksOf } from './remindToHandIn'

const entry = (date: string) => ({ id: date, timesheetProjectId: 's', date, netHours: 10 }) as TimeEntry
/**
 * Its one day has to match the entry of 3 February: otherwise a submitted week would count as
 * differing, and the case that expects no reminder would fail.
 */
const weekThatIs = (status: HandedInWeek['status']) =>
  ({
    weekStart: '2026-02-02',
    version: 1,
    status,
    days: [{ date: '2026-02-03', callTime: '', wrapTime: '', earnings: 480 }],
  }) as unknown as HandedInWeek

it.each([
  ['on Monday of the week before', '2026-02-09', [entry('2026-02-03'), entry('2026-02-08')], [], [20, false]],
  ['more firmly from Wednesday on', '2026-02-11', [entry('2026-02-03')], [], [10, true]],
  ['of a returned week', '2026-02-09', [entry('2026-02-03')], [weekThatIs('rejected')], [10, false]],
  ['not of a handed-in week', '2026-02-09', [entry('2026-02-03')], [weekThatIs('submitted')], undefined],
  [
    'of days that came after it',
    '2026-02-09',
    [entry('2026-02-03'), entry('2026-02-04')],
    [weekThatIs('submitted')],
    [20, false],
  ],
  ['not of this week', '2026-02-13', [entry('2026-02-10')], [], undefined],
])('reminds %s', (_, today, entries, handedInWeeks, expected) => {
  // Without an open week, `week` is undefined and the && hands that on, to be compared with the
  // expected undefined.
  const [week] = openWeeksOf([{ id: 's', handedInWeeks }], entries, dayNumber(today))
  expect(week && [week.hours, week.isOverdue]).toEqual(expected)
})
