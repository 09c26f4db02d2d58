import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { listUpcoming } from './listUpcoming'

const production = (
  id: string,
  days: [start: string, end: string],
  more: Partial<Project> = {},
): Project => ({
  id,
  name: id,
  categories: [],
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: [{ id: 's', start: days[0], end: days[1] }],
    returnDays: [],
  },
  ...more,
})

it('names what the next seven days bring in all projects that live, the first to come on top', () => {
  const rented = { id: 'r', type: 'rental' as const, rentalHouseIds: ['h'] }
  const items = [{ id: 'i', name: 'Crane', quantity: 1, providerAssignments: [rented] }]
  const projects = [
    production('later', ['2026-05-12', '2026-05-13']),
    production('last day', ['2026-05-11', '2026-05-20'], {
      callSheets: [{ id: 'sheet', date: '2026-05-11', schedule: { crewCall: '07:00' } }],
    }),
    production('over', ['2026-05-01', '2026-05-03']),
    production('running', ['2026-04-01', '2026-05-04'], {
      categories: [{ id: 'c', name: '', items }],
      providerPickupAppointments: { h: { pickupAt: '2026-05-05T08:30', returnAt: '2026-05-12T08:30' } },
    }),
    production('archived', ['2026-05-05', '2026-05-05'], { archived: true }),
    production('deleted', ['2026-05-05', '2026-05-05'], { deletedAt: '2026-05-01' }),
  ]
  const names = { rentalHouses: [{ id: 'h', name: 'Kranich' }], t: (_: string, text: string) => text }
  const found = listUpcoming(projects, names, '2026-05-04', names.t as never)
  expect(
    found.map(({ project, daysAhead, time, text, tab }) => [project.id, daysAhead, time, text, tab]),
  ).toEqual([
    ['running', 0, '', 'Shooting, 1.4. – 4.5.2026', 'call-sheets'],
    ['running', 1, '08:30', 'Pickup, Kranich', 'rental'],
    ['last day', 7, '07:00', 'Shooting, 11.5. – 20.5.2026', 'call-sheets&sheet=sheet'],
  ])
})
