import { expect, it } from 'vitest'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { getExpiringPolicies, listDueMaintenance } from './dueDates'

const entry = (type: string, due_date: string | null, more = {}) => ({
  type,
  due_date,
  notes: '',
  completed: false,
  ...more,
})
const item = (fields: object) => ({ id: 'dolly', label: 'Dolly', ...fields }) as OwnedGearItem

it('tells of the nearest maintenance of each kind, also of what is overdue', () => {
  const schedule = [
    entry('cleaning', '2026-03-12'),
    entry('cleaning', '2026-03-11'),
    entry('service', '2026-02-27T10:00:00Z'),
    entry('repair', '2026-03-10', { completed: true }),
    entry('calibration', '2026-04-20'),
    entry('inspection', null),
  ]
  const due = (more = {}) =>
    listDueMaintenance([item({ maintenance_schedule: schedule, ...more })], '2026-03-10').map(
      ({ maintenanceType, daysUntil }) => [maintenanceType, daysUntil],
    )
  expect(due()).toEqual([
    ['service', -11],
    ['cleaning', 1],
  ])
  expect([due({ maintenance_reminder_enabled: false }), due({ status: 'lost' })]).toEqual([[], []])
})

it('tells of insurance from 30 days before its last day on, and of items that have none left', () => {
  const ending = (...days: (string | null)[]) => {
    const insurance_policies = days.map((expiry_date, index) => ({ id: `${index}`, expiry_date }))
    return getExpiringPolicies([item({ insurance_policies })], '2026-03-10').map(
      ({ policyId, daysUntilExpiry }) => [policyId, daysUntilExpiry],
    )
  }
  expect(ending('2026-04-10', '2026-04-09', '2026-03-10', '2025-03-10')).toEqual([
    ['2', 0],
    ['1', 30],
  ])
  expect(ending('2024-03-10', '2026-03-08')).toEqual([['1', -2]])
  expect([ending('2026-03-08', null), ending()]).toEqual([[], []])
})
