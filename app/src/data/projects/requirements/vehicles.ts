import { isRecord } from '@/shared/utils/plain'
import type { ProjectRequirements, ProjectVehicle } from '@/types'

/** Van and truck classes with a usual payload in kg; the figure in a vehicle's papers counts more. */
export const VEHICLE_CLASSES: readonly { type: string; payloadKg: number }[] = [
  { type: 'Minibus', payloadKg: 900 },
  { type: 'Van L1H1 2.8 t', payloadKg: 900 },
  { type: 'Van L2H2 3.5 t', payloadKg: 1300 },
  { type: 'Van L3H2 3.5 t', payloadKg: 1200 },
  { type: 'Van L4H3 3.5 t', payloadKg: 1000 },
  { type: 'Box truck 3.5 t', payloadKg: 800 },
  { type: 'Truck 7.5 t', payloadKg: 2500 },
  { type: 'Truck 12 t', payloadKg: 5500 },
  { type: 'Truck 18 t', payloadKg: 9000 },
]

export const payloadOfClass = (type: string | undefined): number | undefined =>
  VEHICLE_CLASSES.find((entry) => entry.type === type)?.payloadKg

const recordsOf = (value: unknown): Partial<ProjectVehicle>[] =>
  (Array.isArray(value) ? value : []).flatMap((entry) => {
    if (isRecord(entry)) return [entry]
    if (typeof entry === 'string' && entry.trim()) return [{ type: entry }]
    return []
  })

/** The vehicles of a project. Older ones keep them in two lists that know different things of the same vehicle. */
export function projectVehicles(requirements: ProjectRequirements | undefined): ProjectVehicle[] {
  const vehicles = new Map<string, ProjectVehicle>()
  for (const list of [requirements?.vehicles, requirements?.transportation?.cars]) {
    const seen = new Map<string, number>()
    for (const entry of recordsOf(list)) {
      const count = seen.get(entry.type ?? '') ?? 0
      seen.set(entry.type ?? '', count + 1)
      const id = String(entry.id || `${entry.type ?? 'vehicle'}-${count + 1}`)
      vehicles.set(id, { ...vehicles.get(id), ...entry, id })
    }
  }
  return [...vehicles.values()]
}

export const withVehicles = (
  requirements: ProjectRequirements,
  vehicles: ProjectVehicle[],
): ProjectRequirements => ({
  ...requirements,
  vehicles,
  transportation: { ...requirements.transportation, cars: vehicles },
})
