import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import type { Project, SchedulePeriod } from '@/types'
import { type Coordinates, parseCoordinates } from './coordinates'
import { isSetAside } from './locationStatus'

/** A place to go to. */
export interface StopLocation {
  name: string
  address: string
  coordinates: Coordinates | null
  /**
   * A set has an address of its own, and the point of its master: that says when the sun rises there, and not where to
   * go.
   */
  isPointNearby?: boolean
  /** The zone whose clocks the times mean; empty: that of the device. */
  timezone: string
}

/** What only the place itself can say: its sets differ in it. */
const own: ReadonlySet<string> = new Set<keyof ShootLocation>([
  'sketch',
  'isPrimary',
  'parentId',
  'status',
  'intExt',
  'dayNight',
  'availableDates',
  'dimensions',
  'sceneIds',
  'photos',
  'soundNotes',
  'lightNotes',
  'constraints',
  'notes',
])

/** A set shares address and logistics of its master, as long as it has none of its own. */
export function withMaster(location: ShootLocation, locations: readonly ShootLocation[]): ShootLocation {
  const master = location.parentId && locations.find(({ id }) => id === location.parentId)
  if (!master || master === location) return location
  const shared = Object.entries(master).filter(([field]) => !own.has(field))
  const filled = Object.entries(location).filter(([, value]) => value !== '' && value !== undefined)
  return Object.fromEntries([...shared, ...filled]) as unknown as ShootLocation
}

/** How people find a place: by its address, or by its point where it has none, as in a forest. */
export const whereIs = ({ address, coordinates }: Pick<ShootLocation, 'address' | 'coordinates'>): string =>
  address?.trim() || coordinates?.trim() || ''

/** A place of the list; null for an id that is not in it. */
export function resolveShootLocation(
  id: string | null | undefined,
  locations: readonly ShootLocation[] | undefined,
): StopLocation | null {
  const found = id && locations?.find((location) => location.id === id)
  if (!found) return null
  const place = withMaster(found, locations ?? [])
  const { name = '', coordinates, timezone = '' } = place
  const master = locations?.find(({ id }) => id === found.parentId)
  const isElsewhere = !!found.address?.trim() && found.address.trim() !== master?.address?.trim()
  return {
    name,
    address: whereIs(place),
    coordinates: parseCoordinates(coordinates),
    timezone,
    ...(isElsewhere && !found.coordinates?.trim() && coordinates && { isPointNearby: true }),
  }
}

type PlacedProject = Pick<Project, 'productionHub' | 'location'>

/** The place of a period. Without one of its own the main place, a confirmed one, then any that nobody has set aside. */
export function findStop(
  project: PlacedProject,
  period?: { locationId?: string | undefined } | null,
): ShootLocation | undefined {
  const locations = project.productionHub?.shootLocations ?? []
  const open = locations.filter(({ status }) => !isSetAside(status))
  return (
    locations.find(({ id }) => id && id === period?.locationId) ??
    open.find(({ isPrimary }) => isPrimary) ??
    open.find(({ status }) => status === 'confirmed') ??
    open[0]
  )
}

/** Where a period is shot: the place itself, else what the project says about its location. */
export function resolveStopLocation(
  project: PlacedProject,
  period?: SchedulePeriod | null,
): StopLocation | null {
  const stop = findStop(project, period)
  const text = project.location?.trim()
  return (
    resolveShootLocation(stop?.id, project.productionHub?.shootLocations) ??
    (text ? { name: text, address: text, coordinates: null, timezone: '' } : null)
  )
}

export interface LocationGroups {
  groups: { master: ShootLocation; sets: ShootLocation[] }[]
  standalones: ShootLocation[]
}

/** Sets below the place that they belong to; a set of a set stands alone, so that none is lost. */
export function groupMasterLocations(locations: readonly ShootLocation[]): LocationGroups {
  const known = locations.filter(({ id }) => id)
  const ids = new Set(known.map(({ id }) => id))
  const isSet = ({ parentId }: ShootLocation) => Boolean(parentId && ids.has(parentId))
  const groups: LocationGroups['groups'] = []
  const standalones: ShootLocation[] = []
  const placed = new Set<ShootLocation>()
  for (const location of known.filter((entry) => !isSet(entry))) {
    const sets = known.filter(({ parentId }) => parentId === location.id)
    if (sets.length) groups.push({ master: location, sets })
    else standalones.push(location)
    for (const entry of [location, ...sets]) placed.add(entry)
  }
  return { groups, standalones: [...standalones, ...known.filter((entry) => !placed.has(entry))] }
}
