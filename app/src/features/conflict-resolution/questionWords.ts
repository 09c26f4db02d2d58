import { splitPath, trailTo } from '@/data/sync/conflicts/places'
import type { Translate } from '@/i18n'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { formatDate } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'

export function nameOf(value: unknown): string {
  if (!isRecord(value)) return ''
  const { name, title, label } = value
  return [name, title, label].find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/** "shootSchedule" becomes "shoot schedule". */
const spell = (field: string) =>
  field
    .replaceAll('_', ' ')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase()

const capitalized = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

function fieldName(t: Translate, field: string): string {
  switch (field) {
    case 'name':
      return t('sync.fields.name', 'name')
    case 'notes':
      return t('sync.fields.notes', 'notes')
    case 'quantity':
      return t('sync.fields.quantity', 'quantity')
    case 'location':
      return t('sync.fields.location', 'location')
    case 'status':
      return t('sync.fields.status', 'status')
    case 'client':
      return t('sync.fields.client', 'client')
    case 'email':
      return t('sync.fields.email', 'e-mail')
    case 'phone':
      return t('sync.fields.phone', 'phone')
    case 'description':
      return t('sync.fields.description', 'description')
    default:
      return spell(field)
  }
}

/** What the question is about, as in "V-Mount 150 Wh, quantity", and where that stands. */
export function titleOf(t: Translate, { record }: RecordQuestions, path: readonly string[], value: unknown) {
  const { row, fields } = splitPath(record, path)
  const name = nameOf(row) || nameOf(value)
  const field = fields.map((key) => fieldName(t, key)).join(', ')
  const above = row ? trailTo(record, (row as { id: string }).id).at(-2) : undefined
  return {
    title: name && field ? `${name}, ${field}` : name || capitalized(field),
    place: nameOf(above) || nameOf(record),
  }
}

const isDay = (text: string) => /^\d{4}-\d\d-\d\d(T|$)/.test(text)

/** The value at the end of a path, in the words of its screen. */
export function describeField(t: Translate, path: readonly string[], value: unknown): string {
  const isStatus = path.at(-1) === 'status' && typeof value === 'string' && value !== ''
  return isStatus ? t(`status.${value}`, capitalized(spell(value))) : describeValue(t, value)
}

/** A value in a few words. */
function describeValue(t: Translate, value: unknown): string {
  if (typeof value === 'string') return isDay(value) ? formatDate(value) : value
  if (typeof value === 'boolean') return value ? t('sync.conflict.yes', 'Yes') : t('sync.conflict.no', 'No')
  if (Array.isArray(value)) return value.map((entry) => describeValue(t, entry)).join(', ')
  if (!isRecord(value)) return String(value)
  const { quantity } = value
  const name = nameOf(value)
  if (name) return typeof quantity === 'number' ? `${quantity}× ${name}` : name
  return Object.entries(value)
    .filter(([field, entry]) => field !== 'id' && entry !== null && entry !== '' && typeof entry !== 'object')
    .map(([field, entry]) => `${fieldName(t, field)}: ${describeValue(t, entry)}`)
    .join(', ')
}
