/*
 * Turns the file of a room scan, as JSON text or as an object already parsed, into one fixed
 * shape. `parseRoomScan` looks for the record that holds the lists, refuses it if it has too
 * little or too much, and then passes each entry through `readElement`. Problems with the file as
 * a whole throw a `RoomScanError`, while a bad field within an element only becomes 0, an empty
 * string or undefined. Whoever uses the elements has to check for those values.
 */
import { isRecord } from '@/shared/utils/plain'

export interface ScanElement {
  identifier: string
  /** 16 numbers, column by column; undefined where the file's can't be read. */
  transform?: number[]
  /** Metres. */
  width: number
  height: number
  depth: number
  category: string
  parentIdentifier?: string
}

/**
 * Drives the type, the recognition of a room and the reading alike, so a name added here becomes a
 * field of `RoomScan` and is read without further code.
 */
const lists = ['walls', 'doors', 'windows', 'openings', 'floors', 'objects'] as const
export type RoomScan = { identifier: string } & Record<(typeof lists)[number], ScanElement[]>

export type ScanErrorCode = 'invalid_json' | 'not_a_room_scan' | 'empty_scan' | 'unreadable' | 'too_large'

export class RoomScanError extends Error {
  readonly code: ScanErrorCode
  readonly detail?: string

  constructor(code: ScanErrorCode, detail?: string) {
    // The code doubles as the message, so it can be matched either way.
    super(code)
    this.code = code
    this.detail = detail
  }
}

const mostElements = 2000
/** No room that somebody walks through with a phone is larger. */
const farthest = 1000

const isRoom = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && lists.some((name) => Array.isArray(value[name]))

/**
 * Answers one undefined for a column it can't read, which spoils the count: three good columns and
 * a bad one make 13 entries, not 16, and the whole placement is dropped.
 */
const columnOf = (value: unknown): unknown[] => {
  if (Array.isArray(value)) return value
  if (isRecord(value)) return [value.x, value.y, value.z, value.w]
  return [undefined]
}

/** Scanning apps write the placement of a surface in three forms. */
export function parseRoomTransform(value: unknown): number[] | undefined {
  const stored = isRecord(value) && 'columns' in value ? value.columns : value
  if (!Array.isArray(stored)) return undefined
  const numbers = stored.length === 16 ? stored : stored.length === 4 ? stored.flatMap(columnOf) : []
  return numbers.length === 16 && numbers.every((entry) => Number.isFinite(entry))
    ? (numbers as number[])
    : undefined
}

function readElement(value: unknown): ScanElement[] {
  if (!isRecord(value)) return []
  const size = Array.isArray(value.dimensions) ? value.dimensions : columnOf(value.dimensions)
  // Anything that is not a number between 0 and the limit becomes 0, which stands for "size not
  // known".
  const metres = (entry: unknown) => (Number(entry) > 0 && Number(entry) < farthest ? Number(entry) : 0)
  const { category } = value
  // A category comes as plain text or as an object whose first key is the name: `{ aquarium: {} }`
  // gives "aquarium".
  const name =
    typeof category === 'string' ? category : isRecord(category) ? (Object.keys(category)[0] ?? '') : ''
  return [
    {
      identifier: String(value.identifier ?? ''),
      transform: parseRoomTransform(value.transform),
      width: metres(size[0]),
      height: metres(size[1]),
      depth: metres(size[2]),
      category: name,
      parentIdentifier: typeof value.parentIdentifier === 'string' ? value.parentIdentifier : undefined,
    },
  ]
}

/** Reads the file of a room scan, or fails with a `RoomScanError`. */
export function parseRoomScan(source: unknown): RoomScan {
  let value = source
  if (typeof source === 'string') {
    try {
      value = JSON.parse(source)
    } catch {
      throw new RoomScanError('invalid_json')
    }
  }
  const room = isRoom(value)
    ? value
    : isRecord(value)
      ? [value.room, value.capturedRoom, value.captured_room, value.data].find(isRoom)
      : undefined
  if (!room) throw new RoomScanError('not_a_room_scan')
  // Floors don't count, so a file with nothing but floors is refused as empty. The raw entries are
  // counted before any is read, which keeps an oversized file from being converted first.
  const count = lists.reduce(
    (sum, name) => sum + (name !== 'floors' && Array.isArray(room[name]) ? room[name].length : 0),
    0,
  )
  if (!count) throw new RoomScanError('empty_scan')
  if (count > mostElements) throw new RoomScanError('too_large', String(count))
  const read = Object.fromEntries(
    lists.map((name) => [name, Array.isArray(room[name]) ? room[name].flatMap(readElement) : []]),
  )
  return { identifier: String(room.identifier ?? ''), ...read } as RoomScan
}
