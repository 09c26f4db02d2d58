import { afterEach, expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { writeDay } from './dayEdits'
import { workDayNow } from './workDayNow'

afterEach(() => void vi.useRealTimers())

it('stays on the day of a shoot whose hours are typed at night, until they are noted', () => {
  vi.useFakeTimers({ now: new Date('2026-03-04T02:30:00') })
  const shootingPeriods = [{ id: 's', start: '2026-03-02', end: '2026-03-06' }]
  const shootSchedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
  const { id } = addRecord(projects, { name: 'Nordkap', categories: [], temporaryGear: [], shootSchedule })
  const sheet = addRecord(timesheetProjects, { linkedProjectId: id })
  const shown = workDayNow(sheet)
  expect(shown).toBe('2026-03-03')
  writeDay(sheet.id, shown, { callTime: '08:00' })
  expect(workDayNow(sheet, shown)).toBe('2026-03-03')
  vi.setSystemTime(new Date('2026-03-04T03:30:00'))
  expect(workDayNow(sheet, shown)).toBe('2026-03-04')
})
