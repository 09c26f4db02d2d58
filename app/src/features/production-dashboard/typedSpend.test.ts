import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { typedSpend } from './typedSpend'

it.each([
  ['a line that nobody had planned', { expenses: 40 }, {}, 840],
  [
    'what goes beyond the plan of a line that the budget leaves out',
    { catering: 350 },
    { catering: 300 },
    850,
  ],
  ['no line that stays within such a plan', { catering: 300 }, { catering: 300 }, 800],
  ['no section that is switched off', { postProduction: 90 }, {}, 800],
])('counts as spent %s', (_, spent, planned, expected) => {
  const project = {
    budget: { crew: 4000, ...planned },
    billingActuals: { crew: 700, surcharges: { sunday: 100 }, ...spent },
  }
  expect(typedSpend(project as unknown as Project)).toBe(expected)
})
