/*
 * Weighs the gear list of a project against what its vehicles may carry. The load comes from
 * `computeGearWeightSummary`, the vehicles from `projectVehicles`, and each payload is the typed
 * one or that of the class. Both sides meet in one signed difference, from which the remaining and
 * the excess kilograms follow.
 */
import type { LibraryItem, Project } from '@/types'
import { payloadOfClass, projectVehicles } from '../requirements/vehicles'
import { computeGearWeightSummary, numberOf } from './gearWeights'

export interface LoadedCar {
  id: string
  type: string
  payloadKg?: number
  /** Somebody typed the payload; else it is the usual one of the vehicle's class. */
  isOverride: boolean
}

export interface VehicleLoad {
  totalKg: number
  weighedItems: number
  unweighedItems: number
  hasWeights: boolean
  cars: LoadedCar[]
  fleetPayloadKg: number
  hasKnownPayload: boolean
  remainingKg: number
  overloadedBy: number
  overloaded: boolean
  /** 1 is full. */
  utilization?: number
}

/** Whether the project's vehicles can carry its gear list. */
export function computeVehicleLoad(
  project: Pick<Project, 'categories' | 'projectRequirements'>,
  devices: readonly LibraryItem[],
): VehicleLoad {
  const { total: totalKg, weighedItems, unweighedItems } = computeGearWeightSummary(project, devices)
  const requirements = project.projectRequirements
  // An id that stands in neither stored list gives way to the vehicle's position, such as "car-0",
  // so that the same input gives the same ids each time.
  const storedIds = new Set(
    [requirements?.transportation?.cars, requirements?.vehicles].flatMap((list) =>
      Array.isArray(list) ? list.map((car) => car?.id) : [],
    ),
  )
  const cars = projectVehicles(requirements).map(({ id, type, payloadKg }, index): LoadedCar => {
    // A payload that is missing, zero, negative or no number counts as not typed, and the class
    // decides.
    const own = numberOf(payloadKg)
    return {
      id: storedIds.has(id) ? id : `car-${index}`,
      type: typeof type === 'string' ? type : '',
      payloadKg: own > 0 ? own : payloadOfClass(type),
      isOverride: own > 0,
    }
  })
  // Vehicles without a payload drop out here, so the sum covers the known ones only.
  const known = cars.flatMap(({ payloadKg }) => payloadKg ?? [])
  const fleetPayloadKg = known.reduce((sum, payload) => sum + payload, 0)
  const hasKnownPayload = known.length > 0
  // Without any known payload this is 0, so the fleet counts neither as overloaded nor as having
  // room.
  const spare = hasKnownPayload ? fleetPayloadKg - totalKg : 0
  return {
    totalKg,
    weighedItems,
    unweighedItems,
    hasWeights: totalKg > 0,
    cars,
    fleetPayloadKg,
    hasKnownPayload,
    remainingKg: Math.max(0, spare),
    overloadedBy: Math.max(0, -spare),
    overloaded: spare < 0,
    utilization: fleetPayloadKg > 0 ? totalKg / fleetPayloadKg : undefined,
  }
}
