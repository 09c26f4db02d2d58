import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import { openWeeksOf } from './remindToHandIn'

const entry = (date: string, fields: object = {}) =>
  ({ id: date, timesheetProjectId: 's', date, netHours: 10, ...fields }) as TimeEntry

it.each([
  ['on Monday of the week before', '2026-02-09', [entry('2026-02-03'), entry('2026-02-08')], [20, false]],
  ['more firmly from Wednesday on', '2026-02-11', [entry('2026-02-03')], [10, true]],
  [
    'of a returned week',
    '2026-02-09',
    [entry('2026-02-03', { submittedAt: 'x', reviewStatus: 'rejected' })],
    [10, false],
  ],
  ['not of a handed-in week', '2026-02-09', [entry('2026-02-03', { submittedAt: 'x' })], undefined],
  ['not of this week', '2026-02-13', [entry('2026-02-10')], undefined],
])('reminds %s', (_, today, entries, expected) => {
  const [week] = openWeeksOf([{ id: 's' }], entries, dayNumber(today))
  expect(week && [week.hours, week.isOverdue]).toEqual(expected)
})
