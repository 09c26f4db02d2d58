import { groupBy } from '@common/groupBy'
import type { CameraLogRow, TakeTexts } from '@/data/records/project-sections/cameraLogs'
import { compareTexts } from '@/shared/utils/compareTexts'
import { toIsoDay } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import { list, text, trimmedText } from '@/shared/utils/shape'
import { cameraLogColumns } from './cameraLogColumns'

const natural = new Intl.Collator('en', { numeric: true })

const byCreation = (a: CameraLogRow, b: CameraLogRow) =>
  compareTexts(text(a.createdAt), text(b.createdAt)) || compareTexts(text(a.id), text(b.id))

/** Compares two keys of groups; the one without a name is the last. */
const emptyLast = (compare: (a: string, b: string) => number) => (a: string, b: string) =>
  Number(!a) - Number(!b) || compare(a, b)

export const cameraKey = (camera: unknown): string => trimmedText(camera).toUpperCase()

const takesIn = (rows: unknown): CameraLogRow[] => list<CameraLogRow>(rows).filter(isRecord)

function groups(
  rows: CameraLogRow[],
  keyOf: (row: CameraLogRow) => string,
  compare: (a: string, b: string) => number,
) {
  return [...groupBy(rows, keyOf)].sort(([a], [b]) => emptyLast(compare)(a, b))
}

export interface TakesOfDay {
  date: string
  rows: CameraLogRow[]
}

/** The newest day first; its takes as they were shot. */
export const groupCameraLogsByDate = (rows: unknown): TakesOfDay[] =>
  groups(
    takesIn(rows).sort(byCreation),
    ({ date }) => text(date),
    (a, b) => compareTexts(b, a),
  ).map(([date, members]) => ({ date, rows: members }))

export interface TakesOfRoll {
  roll: string
  rows: CameraLogRow[]
}

export interface RollsOfDay {
  date: string
  cameras: { camera: string; rolls: TakesOfRoll[] }[]
}

export const groupCameraLogsByRoll = (rows: unknown): RollsOfDay[] =>
  groupCameraLogsByDate(rows).map((day) => ({
    date: day.date,
    cameras: groups(day.rows, ({ camera }) => cameraKey(camera), natural.compare).map(([camera, takes]) => ({
      camera,
      rolls: groups(takes, ({ roll }) => trimmedText(roll), natural.compare).map(([roll, members]) => ({
        roll,
        rows: members,
      })),
    })),
  }))

/** What the next take has in common with the one before. */
const setUp = [
  'camera',
  'roll',
  'scene',
  'slate',
  'lens',
  'tStop',
  'filter',
  'nd',
  'frameRate',
  'shutter',
  'iso',
  'whiteBalance',
  'tint',
  'media',
] as const satisfies (keyof TakeTexts)[]

const firstTake = '1'

/** "3" becomes "4", "T09" becomes "T10"; without a number at its end a take stays as it is. */
export const followingTake = (take: unknown): string =>
  trimmedText(take).replace(/\d+$/, (digits) => String(BigInt(digits) + 1n).padStart(digits.length, '0')) ||
  firstTake

export const latestTake = (rows: unknown, camera = ''): CameraLogRow | undefined => {
  const wanted = cameraKey(camera)
  return takesIn(rows)
    .filter((row) => !wanted || cameraKey(row.camera) === wanted)
    .reduce<CameraLogRow | undefined>(
      (latest, row) => (latest && byCreation(row, latest) < 0 ? latest : row),
      undefined,
    )
}

/** The set-up of a take, with the number of the one after it. */
export function takeAfter(row: CameraLogRow): TakeTexts {
  const copied = setUp.filter((field) => text(row[field])).map((field) => [field, row[field]])
  return { ...Object.fromEntries(copied), take: followingTake(row.take) }
}

/** What the next take of a camera will most likely say. */
export function defaultCameraLogRow(
  rows: unknown,
  { camera }: { camera?: string } = {},
  now: Date = new Date(),
): TakeTexts {
  const letter = cameraKey(camera)
  const latest = latestTake(rows, letter)
  return {
    take: firstTake,
    ...(latest && takeAfter(latest)),
    ...(letter && { camera: letter }),
    date: toIsoDay(now),
  }
}

/**
 * When a take is logged. It comes after those of its camera that are there, also where the clock of whoever logged them is
 * ahead: the take after it would get the same number otherwise.
 */
export function creationOfNext(rows: unknown, camera?: string, now: Date = new Date()): string {
  const latest = Date.parse(text(latestTake(rows, camera)?.createdAt))
  return new Date(Math.max(now.getTime(), (latest || 0) + 1)).toISOString()
}

/**
 * Takes that another one has the number of, as where several people log the same camera without a network. None gets
 * another number by itself: the slate in the picture says which one is right.
 */
export function findDoubledTakes(rows: unknown): ReadonlySet<string> {
  const slates = groupBy(
    takesIn(rows).filter(({ take }) => trimmedText(take)),
    ({ date, camera, roll, scene, slate, take }) =>
      JSON.stringify([date, camera, roll, scene, slate, take].map(cameraKey)),
  )
  return new Set([...slates.values()].flatMap((takes) => (takes.length > 1 ? takes.map(({ id }) => id) : [])))
}

const longestPause = 6 * 3_600_000

/** A night shoot goes on after midnight: as long as no longer pause was made, its takes belong to the day before. */
export function shootDayAt(rows: unknown, now: Date = new Date()): string {
  const latest = latestTake(rows)
  const pause = now.getTime() - Date.parse(text(latest?.createdAt))
  const today = toIsoDay(now)
  const yesterday = toIsoDay(new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1))
  return latest?.date === yesterday && pause >= 0 && pause < longestPause ? yesterday : today
}

/** What another copy of a take says beyond this one, such as that it is circled. Nothing that is written here gives way. */
export const lackedBy = (own: CameraLogRow, other: CameraLogRow): Partial<CameraLogRow> =>
  Object.fromEntries(cameraLogColumns.flatMap(({ id }) => (other[id] && !own[id] ? [[id, other[id]]] : [])))
