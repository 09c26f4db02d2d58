import type { CallSheetDrift } from '@/data/call-sheets'
import type { CallSheetTechSpecs } from '@/data/records/project-sections/callSheets'
import type { Translate } from '@/i18n'

const textOf = (value: unknown, t: Translate): string =>
  (Array.isArray(value) ? value.filter(Boolean).join(', ') : String(value ?? '')).trim() ||
  t('callSheet.drift.empty', '(empty)')

export const specLabel = (field: keyof CallSheetTechSpecs, t: Translate): string =>
  ({
    camera: t('callSheet.techSpecs.camera', 'Camera'),
    lenses: t('callSheet.techSpecs.lenses', 'Lenses'),
    sensorMode: t('callSheet.techSpecs.sensorMode', 'Sensor Mode'),
    codec: t('callSheet.techSpecs.codec', 'Codec'),
    resolution: t('callSheet.techSpecs.resolution', 'Resolution'),
    framerate: t('callSheet.techSpecs.framerate', 'Framerate'),
  })[field]

/** Texts of which people want to read the old and the new one; of all others it is enough whom they concern. */
const quoted: ReadonlySet<string> = new Set([
  'name',
  'role',
  'phone',
  'email',
  'address',
  'actor',
  'driver',
  'plate',
])

interface ListDrift<T> {
  added: readonly T[]
  removed: readonly T[]
  changed: readonly { snapshot: T; live: T; fields: readonly string[] }[]
}

function linesOf<T extends object>(
  { added, removed, changed }: ListDrift<T>,
  nameOf: (row: T) => string | undefined,
  t: Translate,
): string[] {
  const named = (row: T) => nameOf(row) || t('callSheet.drift.unnamed', 'Without a name')
  return [
    ...added.map((row) => t('callSheet.drift.added', 'New: {name}', { name: named(row) })),
    ...removed.map((row) => t('callSheet.drift.removed', 'No longer there: {name}', { name: named(row) })),
    ...changed.flatMap(({ snapshot, live, fields }) => {
      const name = named(snapshot)
      const texts = fields.filter((field) => quoted.has(field))
      return texts.length
        ? texts.map((field) =>
            t('callSheet.drift.text', '{name}: {old} → {new}', {
              name,
              old: textOf(snapshot[field as keyof T], t),
              new: textOf(live[field as keyof T], t),
            }),
          )
        : [t('callSheet.drift.other', '{name}: other details', { name })]
    }),
  ]
}

/** What has changed in the project, a sentence each: whom a new phone number belongs to, and what it is. */
export function driftLines(drift: CallSheetDrift, t: Translate): string[] {
  const { callTime, techSpecs, crew, cast, locations, hotels, vehicles, gearList } = drift
  const gear = gearList.added.length + gearList.removed.length + gearList.changed.length
  return [
    ...(callTime
      ? [
          t('callSheet.drift.text', '{name}: {old} → {new}', {
            name: t('callSheet.times.call', 'Call'),
            old: textOf(callTime.snapshotValue, t),
            new: textOf(callTime.liveValue, t),
          }),
        ]
      : []),
    ...linesOf(crew, ({ name }) => name, t),
    ...linesOf(cast, ({ name }) => name, t),
    ...linesOf(locations, ({ name, address }) => name || address, t),
    ...linesOf(hotels, ({ name, address }) => name || address, t),
    ...linesOf(vehicles, ({ type, plate }) => [type, plate].filter(Boolean).join(' '), t),
    ...Object.entries(techSpecs).map(([field, { snapshotValue, liveValue }]) =>
      t('callSheet.drift.text', '{name}: {old} → {new}', {
        name: specLabel(field as keyof CallSheetTechSpecs, t),
        old: textOf(snapshotValue, t),
        new: textOf(liveValue, t),
      }),
    ),
    ...(gear ? [t('callSheet.drift.gear', 'Gear list: {count} changed', { count: gear })] : []),
  ]
}

/** The parts of the builder in which something has changed. */
export function driftSections(drift: CallSheetDrift): ReadonlySet<string> {
  const hasChanged = ({ added, removed, changed }: ListDrift<unknown>) =>
    added.length + removed.length + changed.length > 0
  const parts: [string, boolean][] = [
    ['times', Boolean(drift.callTime)],
    ['crew', hasChanged(drift.crew)],
    ['cast', hasChanged(drift.cast)],
    ['places', hasChanged(drift.locations)],
    ['hotel', hasChanged(drift.hotels)],
    ['specs', Object.keys(drift.techSpecs).length > 0],
  ]
  return new Set(parts.flatMap(([part, isChanged]) => (isChanged ? [part] : [])))
}
