import { isDay } from '@common/wallTime'
import { findRow } from '@/data/changes'
import { categoryDisplayName, listShootingDays } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { linesOf, rowKeysByLine } from '@/data/rental'
import { splitPath, trailTo } from '@/data/sync/conflicts/places'
import type { Translate } from '@/i18n'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { formatDate } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { capitalized, fieldName, nameOf } from './recordWords'

/** People know a shooting day by its date, and not by its number. */
function dayOf(record: object, number: string): string {
  const day = listShootingDays(record as Project)[Number(number) - 1]
  return day ? formatDate(day) : number
}

/** Call times stand below the numbers of their days: the first ones of a project are asked about together. */
export function withDates(record: object, path: readonly string[], value: unknown): unknown {
  if (path.at(-1) !== 'dayCallTimes' || !isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([number, time]) => [dayOf(record, number), time]))
}

/** Fields such as `unitsByUnitId` only hold others by their ids: neither says anything to a person. */
const holdsIds = (field = '') => /By[A-Z]\w*Id$/.test(field)

function wordsOf(t: Translate, record: object, path: readonly string[]): string {
  const fields = path.filter((key, index) => !holdsIds(key) && !holdsIds(path[index - 1]))
  const words = fields.map((key, index) => {
    if (fields[index - 1] === 'dayCallTimes') return dayOf(record, key)
    return isDay(key) ? formatDate(key) : fieldName(t, key)
  })
  // The settings of a project hold its call times and the like, and a form its fields. These say enough by themselves.
  return words.slice(fields.length > 1 && /^(settings|formData)$/.test(fields[0] ?? '') ? 1 : 0).join(', ')
}

/** What the notes of a sub-rental say of a line stands below the key of its row, mostly that of the gear. */
function findNotedLine(record: object, fields: readonly string[], place: number) {
  if (fields[place - 1] !== 'checkedItems') return undefined
  const lines = linesOf(record as RentalTransaction)
  const keys = rowKeysByLine(lines)
  return lines.find(({ id }) => keys.get(id) === fields[place])
}

/** Whose value it is, where values are kept by ids: the days of each crew member, the pickup at each rental house. */
function ownerIn(record: object, holder: object, fields: readonly string[]): { name: string; below: number } {
  let part: unknown = holder
  const names = fields.slice(0, -1).map((key, place) => {
    part = isRecord(part) ? part[key] : undefined
    return nameOf(part) || nameOf(findRow(record, key)) || nameOf(findNotedLine(record, fields, place))
  })
  const below = names.findLastIndex((name) => name)
  return { name: names[below] ?? '', below: below + 1 }
}

/** People know some rows without a name by their place, car or department. */
function markOf(row: object | undefined): string {
  const { locationName, vehicle, driver, department } = (row ?? {}) as Record<string, unknown>
  const marks = [locationName, vehicle, driver, department]
  return marks.find((mark): mark is string => typeof mark === 'string' && mark !== '') ?? ''
}

function dateOf(row: object | undefined): string {
  const { date } = (row ?? {}) as Record<string, unknown>
  return typeof date === 'string' && isDay(date) ? formatDate(date) : ''
}

/** What stands in a place of a record, as in "V-Mount 150 Wh, quantity", and where that stands. */
export function conflictPathLabel(
  t: Translate,
  { record }: Pick<RecordQuestions, 'record'>,
  path: readonly string[],
  value: unknown,
) {
  const { row, fields } = splitPath(record, path)
  const owner = ownerIn(record, row ?? record, fields)
  const list = row && path[path.length - fields.length - 2]
  // A checklist calls its rows by those of the gear list, with the supplier behind a colon.
  const [listed = ''] = row && 'id' in row ? String(row.id).split(':') : []
  const known = nameOf(row) || nameOf(findRow(record, listed))
  // A period has no name: its list says which one it is. Of call sheets and the like the day says it.
  const inList = [list ? capitalized(fieldName(t, list)) : '', dateOf(row)].filter(Boolean).join(', ')
  const name = owner.name || known || markOf(row) || nameOf(value) || inList
  const field = wordsOf(t, record, fields.slice(owner.below))
  // What a category says of itself belongs to its rows.
  const isCategory = row && 'items' in row
  const above = row && !owner.name && !isCategory ? trailTo(record, (row as { id: string }).id).at(-2) : row
  return {
    title: name && field ? `${name}, ${field}` : name || capitalized(field),
    place: categoryDisplayName(t, nameOf(above)) || dateOf(above) || nameOf(record),
  }
}
