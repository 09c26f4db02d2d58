import { expect, it } from 'vitest'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import { calledTime } from './calledTime'

const date = '2026-02-19'
const light = [{ id: 'l', label: 'Light', callTime: '07:15' }]

it.each<[string, Partial<CallSheet>, string, string]>([
  ['everybody', {}, 'Gaffer', '08:00'],
  ['their department', { schedule: { crewCall: '08:00', departmentCallTimes: light } }, 'Gaffer', '07:15'],
  ['everybody but light', { schedule: { crewCall: '08:00', departmentCallTimes: light } }, 'Script', '08:00'],
  ['them alone', { overrides: { crew: { me: { callTime: '06:30' } } } }, 'Gaffer', '06:30'],
  [
    'them for the night after, which is no time of that day',
    { schedule: { crewCall: '14:00', wrap: '01:30' }, overrides: { crew: { me: { callTime: '00:30' } } } },
    'Driver',
    '',
  ],
])('proposes in a timesheet the time at which the call sheet calls %s', (_, sheet, role, expected) => {
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [],
    crew: [{ id: 'me', name: 'Knut', role, ownLabour: true }],
    callSheets: [{ id: 's', date, schedule: { crewCall: '08:00' }, ...sheet }],
  } as unknown as Project
  replaceAppState({ ...createEmptyState(), projects: [project] })
  expect(calledTime({ id: 't', linkedProjectId: 'p' }, date)).toBe(expected)
})
