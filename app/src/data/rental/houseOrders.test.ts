import { expect, it } from 'vitest'
import type { OrderStatus } from '@/data/records/project-sections/houseOrders'
import { isApprovedBy } from './gearToApprove'
import { isOrderDue, isReturnedTo, nextOrderStatus, statusOfOrder, stepsOf } from './houseOrders'

const nothing = { appointment: undefined, isReturned: false }
const agreed = { appointment: { pickupAt: '2027-01-10T08:00:00' }, isReturned: false }

it('leads an order from the first question to its end', () => {
  const way: OrderStatus[] = ['not_sent']
  for (let next = nextOrderStatus('not_sent', nothing); next; next = nextOrderStatus(next, nothing))
    way.push(next)
  expect(way.join(' ')).toBe(
    'not_sent waiting_for_quote quoted approved reserved picked_up returned completed',
  )
})

it.each([
  ['an agreed pickup', 'waiting_for_quote', agreed, 'reserved'],
  ['an agreed pickup of reserved gear', 'reserved', agreed, 'picked_up'],
  ['a finalized return', 'picked_up', { ...agreed, isReturned: true }, 'returned'],
  [
    'a finalized return, though nobody noted the pickup',
    'reserved',
    { ...agreed, isReturned: true },
    'returned',
  ],
  ['a canceled order', 'cancelled', { ...agreed, isReturned: true }, undefined],
] as const)('proposes what %s means', (_name, status, known, next) => {
  expect(nextOrderStatus(status, known)).toBe(next)
})

it.each([
  ['that was reserved before', '2027-01-02T10:00:00Z', '2027-01-05T08:00', true],
  ['that was reserved since, for a second block', '2027-01-20T10:00:00Z', undefined, false],
  ['that is picked up later', '2027-01-02T10:00:00Z', '2027-02-01T08:00', false],
])('takes a finalized return for that of an order %s: %s, %s', (_, at, pickupAt, isReturned) => {
  const project = {
    houseOrders: { halde: { steps: [{ id: 's', status: 'reserved' as const, at }] } },
    providerPickupAppointments: { halde: pickupAt ? { pickupAt } : {} },
    returnLists: { rental: { items: [], isFinalized: true, finalizedAt: '2027-01-10T18:00:00Z' } },
  }
  expect(isReturnedTo('halde', project)).toBe(isReturned)
})

it('says that a pickup is due once its time has come, and keeps the later of two steps', () => {
  expect(isOrderDue('reserved', agreed, '2027-01-10T07:59')).toBe(false)
  expect(isOrderDue('reserved', agreed, '2027-01-10T08:30')).toBe(true)
  const steps = [
    { id: 'b', status: 'approved' as const, at: '2027-01-03T10:00:00Z' },
    { id: 'a', status: 'quoted' as const, at: '2027-01-02T10:00:00Z' },
  ]
  expect(statusOfOrder({ steps })).toBe('approved')
  expect(statusOfOrder(undefined)).toBe('not_sent')
})

it.each<[string, [status: OrderStatus, place?: number][], string]>([
  [
    'by older versions',
    [['waiting_for_quote'], ['waiting_for_quote'], ['quoted']],
    'waiting_for_quote quoted',
  ],
  [
    'while one of them was away for two steps',
    [
      ['waiting_for_quote', 0],
      ['quoted', 1],
      ['approved', 2],
      ['waiting_for_quote', 0],
      ['quoted', 1],
    ],
    'waiting_for_quote quoted approved',
  ],
  [
    'never: the house was asked once more',
    [
      ['waiting_for_quote', 0],
      ['quoted', 1],
      ['waiting_for_quote', 2],
      ['quoted', 3],
    ],
    'waiting_for_quote quoted waiting_for_quote quoted',
  ],
])('tells a step once that two devices have noted %s', (_, noted, told) => {
  const steps = noted.map(([status, place], index) => ({
    id: `${index}`,
    status,
    at: `2027-01-0${index + 1}T10:00:00.000Z`,
    ...(place !== undefined && { place }),
  }))
  expect(
    stepsOf({ steps })
      .map(({ status }) => status)
      .join(' '),
  ).toBe(told)
})

it('approves gear that two houses bring a part of each only once both have agreed', () => {
  const share = (house: string, quantity: number) => ({
    id: house,
    type: 'rental',
    rentalHouseIds: [house],
    quantity,
  })
  const row = (name: string, ...providerAssignments: ReturnType<typeof share>[]) => ({
    id: name,
    name,
    quantity: 4,
    providerAssignments,
  })
  const rows = [
    row('all', share('kranich', 4)),
    row('half', share('kranich', 2), share('halde', 2)),
    row('asked both for all', share('kranich', 4), share('halde', 4)),
    row('of others', share('halde', 4)),
  ]
  const approved = (houseOrders = {}) =>
    rows.filter((item) => isApprovedBy('kranich', item, { houseOrders })).map(({ name }) => name)
  expect(approved()).toEqual(['all', 'asked both for all'])
  const reserved = { steps: [{ id: 's', status: 'reserved', at: '2027-01-02T10:00:00Z' }] }
  expect(approved({ halde: reserved })).toEqual(['all', 'half', 'asked both for all'])
})
