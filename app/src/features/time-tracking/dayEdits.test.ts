import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord, updateRecord } from '@/core/records'
import { daysOfSheet } from '@/core/time-tracking'
import { type HandedInWeek, timesheetProjects } from '@/data/records/timesheetProjects'
import { toastStore } from '@/shared/services/showToast'
import { findDay, likeDayBefore, removeDay, writeDay } from './dayEdits'

const date = '2026-02-11'
const week = { weekStart: '2026-02-09', status: 'submitted', version: 1, days: [] }
const english = (_: string, text: string) => text
const pressUndo = () => toastStore.getState().at(-1)?.action?.onClick()

it.each<[string, (sheetId: string) => unknown, string | undefined, string]>([
  ['brings a day back', () => {}, '08:00', 'Day deleted'],
  [
    'leaves out a day whose week was handed in since',
    (id) => updateRecord(timesheetProjects, id, { handedInWeeks: [week as Partial<HandedInWeek> as never] }),
    undefined,
    'Days that were handed in stay as they are',
  ],
  [
    'keeps the day that was noted anew since',
    (id) => writeDay(id, date, { callTime: '10:00' }),
    '10:00',
    'This day was noted anew since then. The newer version stays.',
  ],
])('%s when its deletion is undone', (_, happen, callTime, message) => {
  const { id } = addRecord(timesheetProjects, {})
  writeDay(id, date, { callTime: '08:00', wrapTime: '18:00' })
  const day = findDay(id, date)
  if (day) removeDay(english, day)
  happen(id)
  pressUndo()
  expect(findDay(id, date)?.callTime).toBe(callTime)
  expect(toastStore.getState().at(-1)?.message).toBe(message)
})

it.each([
  [undefined, 'SHOOT'],
  ['PREP', 'PREP'],
  ['VACATION', undefined],
  ['TRAVEL', undefined],
])('takes the last day of work for one that is %s: %s', (dayType, expected) => {
  const { id } = addRecord(timesheetProjects, {})
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  writeDay(id, '2026-02-10', { callTime: '12:00', wrapTime: '15:00', dayType: 'TRAVEL' })
  if (dayType) writeDay(id, date, { dayType })
  expect(likeDayBefore(id, date, findDay(id, date))).toEqual(
    expected && { dayType: expected, callTime: '08:00', wrapTime: '18:00' },
  )
})

it('notes a day as what the project plans for it, also one like the day before', () => {
  const period = (start: string, end: string) => ({ id: start, start, end })
  const { id: linkedProjectId } = createProject({
    name: 'Ufer',
    shootSchedule: {
      prepPeriods: [period('2026-02-09', '2026-02-10')],
      shootingPeriods: [period('2026-02-10', '2026-02-11')],
      returnDays: [period('2026-02-12', '2026-02-12')],
    },
    travelDays: [period('2026-02-12', '2026-02-12'), period('2026-02-14', '2026-02-15')],
  })
  const { id } = addRecord(timesheetProjects, { linkedProjectId })
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  for (const next of ['2026-02-10', '2026-02-11', '2026-02-12', '2026-02-13', '2026-02-15'])
    writeDay(id, next, likeDayBefore(id, next) ?? {})
  expect(daysOfSheet(id).map(({ dayType }) => dayType)).toEqual([
    'PREP',
    'SHOOT',
    'SHOOT',
    'RETURN',
    'RETURN',
    'TRAVEL',
  ])
  // Where somebody goes is often known before the times are.
  for (const arrivalLocation of ['B', 'Be', '']) {
    writeDay(id, '2026-02-14', { arrivalLocation })
    expect(findDay(id, '2026-02-14')?.arrivalLocation).toBe(arrivalLocation || undefined)
  }
  writeDay(id, '2026-02-09', { callTime: '', wrapTime: '' })
  expect(findDay(id, '2026-02-09')).toBeUndefined()
})

it('keeps a day for as long as something stands in it', () => {
  const { id } = addRecord(timesheetProjects, {})
  for (const fields of [{ cateringDeduction: 12 }, { callTime: '08:00' }, { callTime: '' }])
    writeDay(id, date, fields)
  expect(findDay(id, date)?.cateringDeduction).toBe(12)
  writeDay(id, date, { cateringDeduction: 0 })
  expect(findDay(id, date)).toBeUndefined()
})
