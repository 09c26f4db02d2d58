import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { currentProject } from './currentProject'

const production = (id: string, ...days: string[]): Project => ({
  id,
  name: id,
  categories: [],
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: days.map((start) => ({ id: start, start, end: '' })),
    returnDays: [],
  },
})

it.each([
  ['2027-01-02', 'feature'],
  ['2027-01-05', 'documentary'],
  ['2027-03-01', 'wrapped'],
])('opens with the production that is shot on %s or next', (today, expected) => {
  const projects = [
    production('wrapped', '2026-11-02'),
    production('documentary', '2026-12-01', '2027-01-20'),
    production('feature', '2026-12-28', '2027-01-02'),
  ]
  expect(currentProject(projects, today)?.id).toBe(expected)
})
