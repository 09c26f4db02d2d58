import { expect, it } from 'vitest'
import { toastStore } from '@/shared/services/showToast'
import type { Category } from '@/types'
import { createProject, undo, updateProject } from './projectStore'
import { tellWhatStays } from './tellWhatStays'

const shoot = (start: string, end: string) => ({
  prepPeriods: [],
  shootingPeriods: [{ id: 'p', start, end }],
  returnDays: [],
})
const card = (name: string, startDate: string, endDate = startDate): Category => ({
  id: name,
  name,
  dateMode: 'range',
  startDate,
  endDate,
  items: [{ id: `${name} item`, name, quantity: 1 }],
})

it('says what keeps its single days when the shoot moves on', () => {
  tellWhatStays()
  const { id } = createProject({
    name: 'Concert',
    shootSchedule: shoot('2027-02-06', '2027-02-07'),
    temporaryGear: [card('Crane', '2027-02-07'), card('Test rig', '2027-01-20')],
    temporaryCrew: [{ id: 'i', name: 'Ivo', dateMode: 'specific', specificDates: ['2027-02-06'] }],
  })
  const messages = () => toastStore.getState().map(({ message }) => message)
  const change = (start: string, end: string) =>
    updateProject(id, (project) => ({ ...project, shootSchedule: shoot(start, end) }))
  change('2027-02-06', '2027-02-08') // one more evening moves nothing
  expect(messages()).toEqual([])
  change('2027-02-07', '2027-02-09')
  expect(messages()).toEqual(['The shoot has moved, but these keep their days: Crane, Ivo'])
  toastStore.setState([], true)
  undo()
  expect(messages()).not.toContainEqual(expect.stringContaining('keep their days'))
})
