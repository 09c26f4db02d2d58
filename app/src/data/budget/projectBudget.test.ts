import { describe, expect, it } from 'vitest'
import type { ProjectBudget } from '@/data/records/project-sections/budget'
import type { Translate } from '@/i18n'
import type { Project, ProviderAssignment } from '@/types'
import {
  budgetCsv,
  budgetProviderKey,
  budgetProvidersOf,
  computeBudgetPlanTotal,
  computeBudgetSectionTotal,
  computeBudgetVsActuals,
  countBudgetShootDays,
  getProjectBudget,
} from '.'

const t: Translate = (_key, text) => text ?? ''
const projectWith = (fields: Partial<Project>): Project => ({
  id: 'p',
  name: '',
  categories: [],
  temporaryGear: [],
  ...fields,
})
const shooting = (...periods: [start: string, end: string][]) => ({
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: periods.map(([start, end]) => ({ start, end })),
    returnDays: [],
  },
})
const crew = [500, 700, -100, undefined].map((dayRate, index) => ({ id: `c${index}`, dayRate }))

describe('the totals of a budget', () => {
  const percentOvertime = { crew: 2000, overtime: 999, overtimeMode: 'percent', overtimePercent: 15 } as const
  it.each<[string, ProjectBudget, dashboard: number, plan: number]>([
    ['nothing', {}, 0, 0],
    [
      'reserves on top',
      { crew: 1000, contingency: 10, contingencyMode: 'percent', profitMargin: 20 },
      1320,
      1320,
    ],
    ['a fixed reserve', { crew: 1000, contingency: 10, profitMargin: 10 }, 1111, 1111],
    ['catering, which only the plan has', { crew: 100, catering: 50 }, 100, 150],
    ['texts of older versions', { crew: '100.50' as never, hotel: 'x' as never }, 100.5, 100.5],
    ['overtime as a share of the crew', percentOvertime, 2999, 2300],
    ['a section that is off', { crew: 1, postProduction: 10, setProps: 100 }, 1, 1],
    [
      'sections that are on',
      {
        crew: 1,
        postProduction: 10,
        setProps: 100,
        sectionsEnabled: { postProduction: true, setDesign: true },
      },
      111,
      111,
    ],
    ['houses, which replace the single amount', { rental_a: 300, rental_b: 100, rental: 800 }, 400, 400],
    ['houses without an amount', { rental_a: 300, rental_b: -300, rental: 800 }, 800, 800],
    ['surcharges and own lines', { surcharges: { night: 5, holiday: 6 }, custom_x: 7 }, 18, 18],
  ])('count %s', (_, budget, dashboard, plan) => {
    expect(computeBudgetSectionTotal(budget)).toBeCloseTo(dashboard, 8)
    expect(computeBudgetPlanTotal({ budget })).toBeCloseTo(plan, 8)
    // The lines on screen and paper add up to the same cent.
    expect(computeBudgetVsActuals({ budget }, t).budgetTotal).toBeCloseTo(plan, 2)
  })

  it.each([
    ['day rates', { budget: { model: 'rate' }, crew, ...shooting(['2026-05-01', '2026-05-03']) }, 3600],
    ['more than the day rates', { budget: { model: 'rate', crew: 5000 }, crew }, 5000],
    ['one day without a schedule', { budget: { model: 'rate' }, crew }, 1200],
    ['an older total', { budget: { crew: 0, total: 9 }, rentalBudget: { total: 1200 } }, 1200],
    ['nothing at all', { crew }, 0],
  ] as [string, Partial<Project>, number][])('give a project %s', (_, fields, expected) => {
    expect(getProjectBudget(projectWith(fields))).toBe(expected)
  })
})

it.each([
  ['the end of summer time', shooting(['2026-10-24', '2026-10-26']), 3],
  ['the beginning of summer time', shooting(['2026-03-28', '2026-03-30']), 3],
  ['New Year', shooting(['2026-12-30', '2027-01-02']), 4],
  ['an end before its start', shooting(['2026-05-03', '2026-05-01'], ['2026-05-05', '']), 1],
  ['two units on one day', shooting(['2026-05-04', '2026-05-05'], ['2026-05-05', '2026-05-06']), 4],
  ['weekends left out', { ...shooting(['2026-05-01', '2026-05-04']), excludeWeekendsFromCalendar: true }, 2],
])('counts the shooting days of %s', (_, fields, days) => {
  expect(countBudgetShootDays(projectWith(fields))).toBe(days)
})

it.each<[Partial<ProviderAssignment> | null, string]>([
  [null, 'unknown'],
  [{ type: 'rental', rentalHouseIds: ['h', 'i'] }, 'rental_h'],
  [{ type: 'rental' }, 'rental_unknown'],
  [{ type: 'owned_user' }, 'owned_user'],
  [{ type: 'owned_contact', crewMemberId: 'c' }, 'contact_c'],
  [{ type: 'crewmember' }, 'crew_unknown'],
  [{ type: 'shared_connected_crew', _sourceLabel: 'Mia' }, 'shared_Mia'],
  [{ type: 'museum' }, 'provider_museum'],
])('plans what %o supplies under %s', (assignment, key) => {
  expect(budgetProviderKey(assignment)).toBe(key)
})

it('plans the gear of a connection as soon as a price was agreed for it', () => {
  const isPlanned = (customRate?: number) => {
    const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'mia', customRate }
    const items = [{ id: 'i', name: 'Zoom', quantity: 1, providerAssignments: [lent] }]
    const project = projectWith({ categories: [{ id: 'k', name: '', items }] })
    const providers = budgetProvidersOf(project, { rentalHouses: [], t })
    return computeBudgetVsActuals(project, t, {}, providers).sections.some(({ key }) => key === 'shared_mia')
  }
  expect([isPlanned(), isPlanned(40)]).toEqual([false, true])
})

it('writes a spreadsheet in cents, also of a section without lines', () => {
  const items = [{ label: 'Crew, night', budget: 1.005, actual: 2 }, { label: 'Hotel' }]
  expect(
    budgetCsv([
      { title: 'A', items },
      { title: 'B', items: [] },
    ]).split('\r\n'),
  ).toEqual([
    'Category,Budget,Actual,Variance',
    "'--- A ---,,,",
    '"Crew, night",1.01,2.00,-1.00',
    'Hotel,0.00,0.00,0.00',
    "'--- B ---,,,",
  ])
})
