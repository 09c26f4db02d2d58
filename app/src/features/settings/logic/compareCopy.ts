import { isClosedRecord } from '@/data/changes'
import type { Translate } from '@/i18n'
import { capitalized, describeField, fieldName, nameOf } from '@/shared/components/recordWords'
import { isEqual } from '@/shared/utils/difference'
import { getFormattingLocale, numberFormat } from '@/shared/utils/numberFormat'
import { isEmpty, isRecord } from '@/shared/utils/plain'
import type { ConflictCopy } from '../cloud/readConflictCopy'

/** A value or a row in which a copy differs from what stands now. Null where one of them lacks it. */
export interface CopyLine {
  key: string
  title: string
  inCopy: string | null
  now: string | null
}

type Fields = Record<string, unknown>
type Row = Fields & { id: string }

/** Ids, times, states and the like, which the application writes by itself. */
const isOwnBusiness = (field: string) =>
  /^(id|kind|status|invoiceNumber)$|^_|(Ids?|At|By|By_uid|Hash|Uid|Override|Ref|Refs|_at)$/.test(field)

const areRows = (value: unknown): value is readonly Row[] =>
  Array.isArray(value) &&
  value.length > 0 &&
  value.every((row) => isRecord(row) && typeof row.id === 'string')

function textOf(t: Translate, field: string, value: unknown): string {
  return typeof value === 'number'
    ? numberFormat(getFormattingLocale()).format(value)
    : describeField(t, [field], value)
}

/** A row with all that a person needs to enter it again. */
const rowText = (t: Translate, row: Fields, skipped: ReadonlySet<string>): string =>
  Object.entries(row)
    .filter(
      ([field, value]) =>
        !skipped.has(field) && !isOwnBusiness(field) && !isEmpty(value) && value !== nameOf(row),
    )
    .map(([field, value]) => `${fieldName(t, field)} ${textOf(t, field, value)}`)
    .join(', ')

function compareRows(
  t: Translate,
  field: string,
  { copy, now, skipped }: { copy: unknown; now: unknown; skipped: ReadonlySet<string> },
): CopyLine[] {
  const [inCopy, current] = [copy, now].map(
    (rows) => new Map(areRows(rows) ? rows.map((row) => [row.id, row]) : []),
  )
  return [...new Set([...(inCopy?.keys() ?? []), ...(current?.keys() ?? [])])].flatMap((id) => {
    const mine = inCopy?.get(id)
    const theirs = current?.get(id)
    if (isEqual(mine, theirs)) return []
    const title = nameOf(mine) || nameOf(theirs) || capitalized(fieldName(t, field))
    const show = (row: Row | undefined) => (row ? rowText(t, row, skipped) || title : null)
    return { key: `${field}/${id}`, title, inCopy: show(mine), now: show(theirs) }
  })
}

/** What a person would miss of a copy, in words: its own rows first, then single values. */
export function compareCopy(t: Translate, { kind, copy, current = {} }: ConflictCopy): CopyLine[] {
  const skipped = new Set([
    ...(kind.unasked ?? []),
    ...(kind.bookkeeping ?? []),
    ...(kind.shape === 'list' && kind.editedAt ? [kind.editedAt] : []),
  ])
  // What a paper gets as it closes, such as its number and link, nobody can miss of a copy.
  const isClosed = isClosedRecord(kind, current)
  const lines = [...new Set([...Object.keys(copy), ...Object.keys(current)])].flatMap((field): CopyLine[] => {
    const mine = copy[field]
    const theirs = current[field]
    const isSkipped = skipped.has(field) || isOwnBusiness(field)
    if (isSkipped || isEqual(mine, theirs) || (isEmpty(mine) && (isClosed || isEmpty(theirs)))) return []
    if (areRows(mine) || areRows(theirs)) return compareRows(t, field, { copy: mine, now: theirs, skipped })
    const show = (value: unknown) => (isEmpty(value) ? null : textOf(t, field, value))
    return [{ key: field, title: capitalized(fieldName(t, field)), inCopy: show(mine), now: show(theirs) }]
  })
  const order = ({ key }: CopyLine) => (key.includes('/') ? 0 : 1)
  return lines.toSorted((one, other) => order(one) - order(other))
}
