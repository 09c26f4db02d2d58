import { categoryDisplayName, listShootingDays } from '@/data/projects'
import { splitPath, trailTo } from '@/data/sync/conflicts/places'
import type { Translate } from '@/i18n'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { formatDate } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'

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

function wordsOf(t: Translate, record: object, fields: readonly string[]): string {
  const words = fields.map((key, index) =>
    fields[index - 1] === 'dayCallTimes' ? dayOf(record, key) : fieldName(t, key),
  )
  // The settings of a project hold its call times and the like, which say enough by themselves.
  return words.slice(fields.length > 1 && fields[0] === 'settings' ? 1 : 0).join(', ')
}

/** What the question is about, as in "V-Mount 150 Wh, quantity", and where that stands. */
export function titleOf(t: Translate, { record }: RecordQuestions, path: readonly string[], value: unknown) {
  const { row, fields } = splitPath(record, path)
  // A period has no name: its list says which one it is.
  const list = row && path[path.length - fields.length - 2]
  const name = nameOf(row) || nameOf(value) || (list ? capitalized(fieldName(t, list)) : '')
  const field = wordsOf(t, record, fields)
  const above = row ? trailTo(record, (row as { id: string }).id).at(-2) : undefined
  return {
    title: name && field ? `${name}, ${field}` : name || capitalized(field),
    place: categoryDisplayName(t, nameOf(above)) || nameOf(record),
  }
}
