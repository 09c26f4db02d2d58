import type {
  CallSheetCrewRow,
  CallSheetSnapshot,
  CallSheetTechSpecs,
} from '@/data/records/project-sections/callSheets'
import { isRecord } from '@/shared/utils/plain'

type Row = { id: string }
/** What a sheet keeps of its project, or what the project says now. */
export type SheetData = Partial<CallSheetSnapshot>

export interface ListDrift<T> {
  added: T[]
  removed: T[]
  changed: { id: string; snapshot: T; live: T; fields: string[] }[]
}

function isSame(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((entry, index) => isSame(entry, b[index]))
  if (!isRecord(a) || !isRecord(b)) return false
  return [...new Set([...Object.keys(a), ...Object.keys(b)])].every((key) => isSame(a[key], b[key]))
}

const rowsIn = <T extends Row>(list: unknown): T[] =>
  (Array.isArray(list) ? list : []).filter((entry) => isRecord(entry) && entry.id) as unknown as T[]

/** Rows are the same thing when they have the same id; `fields` are those that matter. */
export function diffSnapshotList<T extends Row>(
  snapshotList: readonly T[] | null | undefined,
  liveList: readonly T[] | null | undefined,
  fields: readonly (keyof T & string)[],
): ListDrift<T> {
  const before = new Map(rowsIn<T>(snapshotList).map((row) => [row.id, row]))
  const now = new Map(rowsIn<T>(liveList).map((row) => [row.id, row]))
  return {
    added: [...now.values()].filter(({ id }) => !before.has(id)),
    removed: [...before.values()].filter(({ id }) => !now.has(id)),
    changed: [...before.values()].flatMap((snapshot) => {
      const live = now.get(snapshot.id)
      const differing = live ? fields.filter((field) => !isSame(snapshot[field], live[field])) : []
      return live && differing.length ? [{ id: snapshot.id, snapshot, live, fields: differing }] : []
    }),
  }
}

export const diffSnapshotCrew = (
  snapshotCrew: readonly CallSheetCrewRow[] | null | undefined,
  liveCrew: readonly CallSheetCrewRow[] | null | undefined,
) => diffSnapshotList(snapshotCrew, liveCrew, ['status', 'name', 'role', 'phone', 'email'])

export const techSpecFields = [
  'camera',
  'lenses',
  'sensorMode',
  'codec',
  'resolution',
  'framerate',
] as const satisfies readonly (keyof CallSheetTechSpecs)[]

const sections = {
  locations: (a: SheetData, b: SheetData) =>
    diffSnapshotList(a.locations, b.locations, [
      'name',
      'address',
      'coordinates',
      'timezone',
      'isPrimary',
      'parkingDirections',
      'hmuBase',
      'powerNotes',
      'logisticsNotes',
    ]),
  hotels: (a: SheetData, b: SheetData) =>
    diffSnapshotList(a.hotels, b.hotels, ['name', 'address', 'phone', 'departmentRooms', 'isPrimary']),
  vehicles: (a: SheetData, b: SheetData) =>
    diffSnapshotList(a.vehicles, b.vehicles, ['type', 'plate', 'driver']),
  gearList: (a: SheetData, b: SheetData) =>
    diffSnapshotList(a.gearList, b.gearList, ['categoryId', 'quantity', 'isRental']),
}
const castDrift = (a: SheetData, b: SheetData) => diffSnapshotList(a.cast, b.cast, ['name', 'actor'])

const hasChanges = ({ added, removed, changed }: ListDrift<never>) =>
  added.length + removed.length + changed.length > 0

export interface ValueDrift {
  snapshotValue: unknown
  liveValue: unknown
}

/** An empty value and one that was never there mean the same. */
const valueDrift = (snapshotValue: unknown, liveValue: unknown): ValueDrift | null =>
  isSame(snapshotValue ?? '', liveValue ?? '') ? null : { snapshotValue, liveValue }

function techSpecsDrift(a: SheetData, b: SheetData): Partial<Record<keyof CallSheetTechSpecs, ValueDrift>> {
  return Object.fromEntries(
    techSpecFields.flatMap((field) => {
      const drift = valueDrift(a.techSpecs?.[field], b.techSpecs?.[field])
      return drift ? [[field, drift]] : []
    }),
  )
}

/** A sheet from before has no copy: it speaks for its day by itself. */
const callTimeDrift = (a: SheetData, b: SheetData): ValueDrift | null =>
  a.callTime === undefined || b.callTime === undefined ? null : valueDrift(a.callTime, b.callTime)

/** Whether a sheet is out of date with its project. Weather and sun don't count. */
export function hasCallSheetDrift(snapshot: SheetData | null | undefined, live?: SheetData | null): boolean {
  if (!snapshot) return false
  const now = live ?? {}
  return (
    Boolean(callTimeDrift(snapshot, now)) ||
    Object.keys(techSpecsDrift(snapshot, now)).length > 0 ||
    hasChanges(diffSnapshotCrew(snapshot.crew, now.crew) as ListDrift<never>) ||
    Object.values(sections).some((drift) => hasChanges(drift(snapshot, now) as ListDrift<never>)) ||
    Boolean(snapshot.cast && now.cast && hasChanges(castDrift(snapshot, now) as ListDrift<never>))
  )
}

/** What differs, section by section. */
export function describeCallSheetDrift(snapshot: SheetData | null | undefined, live?: SheetData | null) {
  const before = snapshot ?? {}
  const now = live ?? {}
  return {
    weather: valueDrift(before.weather, now.weather),
    sunrise: valueDrift(before.sunrise, now.sunrise),
    sunset: valueDrift(before.sunset, now.sunset),
    callTime: callTimeDrift(before, now),
    techSpecs: techSpecsDrift(before, now),
    crew: diffSnapshotCrew(before.crew, now.crew),
    locations: sections.locations(before, now),
    hotels: sections.hotels(before, now),
    vehicles: sections.vehicles(before, now),
    gearList: sections.gearList(before, now),
    cast: before.cast ? castDrift(before, now) : { added: [], removed: [], changed: [] },
  }
}

export type CallSheetDrift = ReturnType<typeof describeCallSheetDrift>
