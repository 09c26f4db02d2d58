/*
 * Checks that vehicles from two lists merge by id, and that a written list reads back the same.
 */
import { expect, it } from 'vitest'
import type { ProjectRequirements } from '@/types'
import { projectVehicles, withVehicles } from './vehicles'

it('reads one list of vehicles from both places of older projects, and writes it to both', () => {
  const older = {
    vehicles: ['Van', { id: 'a', type: 'Truck', plate: 'B-KV 12' }, 'Van', null],
    transportation: {
      cars: [
        { id: 'a', type: 'Truck', payloadKg: 2400 },
        { type: 'Van', days: 3 },
      ],
      note: 1,
    },
  } as unknown as ProjectRequirements
  const vehicles = projectVehicles(older)
  // Vans without an id are counted per list: the one in `cars` is Van-1 again and adds its days
  // there.
  expect(vehicles).toEqual([
    { id: 'Van-1', type: 'Van', days: 3 },
    { id: 'a', type: 'Truck', plate: 'B-KV 12', payloadKg: 2400 },
    { id: 'Van-2', type: 'Van' },
  ])
  const next = withVehicles(older, vehicles.slice(1))
  expect(next.transportation).toEqual({ cars: next.vehicles, note: 1 })
  // Van-2 now comes first, but its written id keeps it from being counted as Van-1.
  expect(projectVehicles(next)).toEqual(vehicles.slice(1))
})
