import { expect, it } from 'vitest'
import type { OrderStatus } from '@/data/records/project-sections/houseOrders'
import type { Project } from '@/types'
import { listLateOrders } from '.'

const rented = { id: 'r', type: 'rental', rentalHouseIds: ['kranich'] }
const out = (status: OrderStatus, more: object = {}) =>
  ({
    id: 'p',
    name: 'Sturmtief',
    categories: [
      { id: 'c', items: [{ id: 'i', name: 'Crane', quantity: 1, providerAssignments: [rented] }] },
    ],
    temporaryGear: [],
    houseOrders: { kranich: { steps: [{ id: 's', status, at: '2026-11-23T07:00:00Z' }] } },
    providerPickupAppointments: { kranich: { returnAt: '2026-11-25T19:00' } },
    ...more,
  }) as unknown as Project

it.each<[string, Project, today: string, late: string[]]>([
  ['the day after its return', out('picked_up'), '2026-11-26', ['kranich']],
  ['on the day itself', out('picked_up'), '2026-11-25', []],
  ['that was brought back', out('returned'), '2026-11-26', []],
  ['that nobody has picked up', out('reserved'), '2026-11-26', []],
  [
    'of a finalized return',
    out('picked_up', { returnLists: { rental: { isFinalized: true } } }),
    '2026-11-26',
    [],
  ],
  [
    'that it handed over after the return of the first block was finalized',
    out('picked_up', { returnLists: { rental: { isFinalized: true, finalizedAt: '2026-11-10T18:00:00Z' } } }),
    '2026-11-26',
    ['kranich'],
  ],
  ['without an agreed return', out('picked_up', { providerPickupAppointments: {} }), '2026-11-26', []],
])('tells whether a house waits for gear %s', (_, project, today, late) => {
  const t = (_key: string, text: string) => text
  expect(listLateOrders(project, { t }, today).map(({ id }) => id)).toEqual(late)
})
