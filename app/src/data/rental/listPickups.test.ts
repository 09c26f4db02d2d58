import { expect, test } from 'vitest'
import type { Project, ProviderAssignment } from '@/types'
import { listPickups, misfitOf } from '.'

const t = (_key: string, text: string) => text
const item = (name: string, provider: Partial<ProviderAssignment>) => ({
  id: name,
  name,
  quantity: 1,
  status: 'needed' as const,
  providerAssignments: [{ id: name, ...provider } as ProviderAssignment],
})
const camera = item('Camera', { type: 'rental', rentalHouseIds: ['kranich'] })
const lens = item('Lens', { type: 'owned_user', ownerUid: 'ivo', ownerName: 'Ivo' })
const own = item('Monitor', { type: 'owned_user', ownerUid: 'mira' })

const lateShow = { id: 's', date: '2026-11-25', schedule: { crewCall: '14:00', wrap: '01:30' } }

const planned = (start: string, end: string) =>
  ({
    id: 'p',
    name: 'Sturmtief',
    categories: [{ id: 'c', name: 'Camera', items: [camera, lens, own] }],
    temporaryGear: [],
    shootSchedule: { shootingPeriods: [{ start, end }] },
    providerPickupAppointments: {
      kranich: { pickupAt: '2026-11-23T07:00', returnAt: '2026-11-25T19:00' },
    },
  }) as unknown as Project

test.each([
  ['stays', '2026-11-23', '2026-11-25', { pickup: false, return: false }],
  ['moves on by a day', '2026-11-24', '2026-11-26', { pickup: false, return: true }],
  ['begins earlier', '2026-11-22', '2026-11-25', { pickup: true, return: false }],
])('says which appointment no longer fits a shoot that %s', (_, start, end, misfit) => {
  const [house] = listPickups(planned(start, end), { currentUserUid: 'mira', t })
  expect(house && misfitOf(house)).toEqual(misfit)
})

test.each([
  ['before a usual day ends', [], '2026-11-25T11:00', true],
  ['after it', [], '2026-11-25T13:00', false],
  [
    'before the wrap of its call sheet',
    [{ id: 's', date: '2026-11-25', schedule: { wrap: '18:00' } }],
    '2026-11-25T17:00',
    true,
  ],
  ['in the night, before the wrap after midnight', [lateShow], '2026-11-26T01:00', true],
  ['in the night, after it', [lateShow], '2026-11-26T02:00', false],
])(
  'says that gear is needed still where it goes back on the last day, %s',
  (_, callSheets, returnAt, expected) => {
    const project = { ...planned('2026-11-23', '2026-11-25'), callSheets }
    const providerPickupAppointments = { kranich: { pickupAt: '2026-11-23T07:00', returnAt } }
    const [house] = listPickups({ ...project, providerPickupAppointments }, { currentUserUid: 'mira', t })
    expect(house && misfitOf(house)).toEqual({ pickup: false, return: expected })
  },
)

test('tells the gear of a colleague from that of whoever has made the project', () => {
  const pickups = listPickups(planned('2026-11-23', '2026-11-25'), { currentUserUid: 'mira', t })
  expect(pickups.map(({ name, items }) => [name, items.length])).toEqual([
    ['Rental', 1],
    ['Ivo', 1],
    ['Owned', 1],
  ])
})

test('names the camera that comes for some days with its gear', () => {
  const project = planned('2026-11-23', '2026-11-25')
  const card = { id: 't', name: 'Camera', packageCardId: 'b', packageCardLabel: 'B Cam', items: [camera] }
  const [house] = listPickups({ ...project, temporaryGear: [card] }, { currentUserUid: 'mira', t })
  expect(house?.items.map(({ name }) => name)).toEqual(['Camera', 'B Cam · Camera'])
})

test.each([
  ['picked_up', ['2 Camera']],
  ['returned', []],
] as const)(
  'leads back to a house whose only gear has left the list after the pickup: %s',
  (status, expected) => {
    const project = {
      ...planned('2026-11-23', '2026-11-25'),
      categories: [],
      pickupLists: { kranich: { items: [{ id: 'Camera:Camera', name: 'Camera', here: 2 }] } },
      houseOrders: { kranich: { steps: [{ id: 's', status, at: '2026-11-23T07:00:00Z' }] } },
    }
    const [house] = listPickups(project, { currentUserUid: 'mira', t })
    expect((house?.items ?? []).map(({ name, quantity }) => `${quantity} ${name}`)).toEqual(expected)
    expect(house?.appointment?.returnAt).toBe(expected.length ? '2026-11-25T19:00' : undefined)
  },
)
