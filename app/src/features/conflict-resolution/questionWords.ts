import { categoryDisplayName } from '@/data/projects'
import { splitPath, trailTo } from '@/data/sync/conflicts/places'
import type { Translate } from '@/i18n'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'

/** What the question is about, as in "V-Mount 150 Wh, quantity", and where that stands. */
export function titleOf(t: Translate, { record }: RecordQuestions, path: readonly string[], value: unknown) {
  const { row, fields } = splitPath(record, path)
  // A period has no name: its list says which one it is.
  const list = row && path[path.length - fields.length - 2]
  const name = nameOf(row) || nameOf(value) || (list ? capitalized(fieldName(t, list)) : '')
  const field = fields.map((key) => fieldName(t, key)).join(', ')
  const above = row ? trailTo(record, (row as { id: string }).id).at(-2) : undefined
  return {
    title: name && field ? `${name}, ${field}` : name || capitalized(field),
    place: categoryDisplayName(t, nameOf(above)) || nameOf(record),
  }
}
