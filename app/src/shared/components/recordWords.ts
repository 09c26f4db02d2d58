import { isDay } from '@common/wallTime'
import { plainScriptLines } from '@/data/preproduction/script'
import { type Translate, translate } from '@/i18n'
import { formatDate, formatDateTime } from '@/shared/utils/dates'
import { getFormattingLocale, numberFormat } from '@/shared/utils/numberFormat'
import { isGiven, isRecord } from '@/shared/utils/plain'
import { fieldNames } from './fieldNames'

/** A take has no name: people know it by its slate, as in "Scene 12, slate 3, take 3, A Cam". */
function nameOfTake({ scene, slate, take, camera, roll }: Record<string, unknown>): string {
  // Tests of sound or color have no number.
  const isTake = take ? scene || slate || camera : slate || (scene && roll)
  if (!isTake) return ''
  const words = [
    scene && translate('sync.take.scene', 'scene {scene}', { scene: String(scene) }),
    slate && translate('sync.take.slate', 'slate {slate}', { slate: String(slate) }),
    take && translate('sync.take.take', 'take {take}', { take: String(take) }),
    camera && translate('ui.tape.camera', '{letter} Cam', { letter: String(camera) }),
  ]
  return capitalized(words.filter(Boolean).join(', '))
}

/** A scene goes by its heading, as in "13 EXT. SLIPWAY - DAY", and a shot by its number in the scene. */
function nameInScript({ scene_number, heading, shot_number }: Record<string, unknown>): string {
  if (!shot_number) return heading ? [scene_number, heading].filter(Boolean).join(' ') : ''
  const words = [
    scene_number && translate('sync.take.scene', 'scene {scene}', { scene: String(scene_number) }),
    translate('sync.take.shot', 'shot {shot}', { shot: String(shot_number) }),
  ]
  return capitalized(words.filter(Boolean).join(', '))
}

/** Days of a timesheet and of the cards that were copied are known by their date. */
const nameOfDay = ({ date, timesheetProjectId, dataProjectId }: Record<string, unknown>): string =>
  (timesheetProjectId || dataProjectId) && typeof date === 'string' ? formatDate(date) : ''

export function nameOf(value: unknown): string {
  if (!isRecord(value)) return ''
  const { name, title, label, vendor, invoiceNumber, quoteNumber, customerSnapshot, description } = value
  const { renter_name: renter } = value // of a sub-rental without a production
  const { snapshotName: used } = value // of own gear on a day of a timesheet
  const { cardLabel } = value
  const customer = isRecord(customerSnapshot) ? customerSnapshot.name : ''
  const paper = [invoiceNumber || quoteNumber, customer].filter(Boolean).join(', ')
  const { contractor } = isRecord(value.formData) ? value.formData : {}
  const party = isRecord(contractor) ? contractor.name || contractor.company : '' // of a contract
  const given = [name, title, label, vendor, paper, description, party, renter, used, cardLabel]
  const names = [...given, nameOfTake(value), nameInScript(value), nameOfDay(value)]
  return names.find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/** Writes "shootSchedule" as "shoot schedule". */
const spell = (field: string) =>
  field
    .replaceAll('_', ' ')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase()

export const capitalized = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/** What screens call a field of a record, in words that fit into a sentence. */
export const fieldName = (t: Translate, field: string): string =>
  t(`sync.fields.${field}`, Object.hasOwn(fieldNames, field) ? (fieldNames[field] ?? '') : spell(field))

const isMoment = (text: string) => /^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(text)

/** Names a row by its id, wherever it stands in the record; a value without a name is itself. */
export type NameOfId = (id: string) => string

const itself: NameOfId = (id) => id

/** How something was paid or settled, in the words of the dialogs that ask for it. */
const paymentWords = (t: Translate): Record<string, Record<string, string>> => ({
  paymentMethod: {
    bank_transfer: t('invoices.paid.transfer', 'Bank transfer'),
    cash: t('invoices.paid.cash', 'Cash'),
    sepa: t('invoices.paid.sepa', 'Direct debit'),
    other: t('invoices.paid.other', 'Another way'),
  },
  kind: {
    offset: t('invoices.settle.offset', 'Set off'),
    refund: t('invoices.settle.refund', 'Paid back'),
  },
})

/** The value at the end of a path, in the words of its screen. */
export function describeField(
  t: Translate,
  path: readonly string[],
  value: unknown,
  nameOfId: NameOfId = itself,
): string {
  const field = path.at(-1) ?? ''
  if (typeof value === 'string' && value !== '') {
    if (field === 'body_text') return plainScriptLines(value).join('\n')
    if (field === 'status') return t(`status.${value}`, capitalized(spell(value)))
    if (field === 'condition') return t(`condition.${value}`, capitalized(spell(value)))
    const words = paymentWords(t)[field]?.[value]
    if (words) return words
  }
  if (/Ids?$/.test(field) && value) {
    return [value]
      .flat()
      .map((id) => nameOfId(String(id)))
      .join(', ')
  }
  return describeValue(t, value)
}

const isId = (text: string) => /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-/.test(text)

/** "5,6" in German. All decimals stay: two places on a map may differ in the last one. */
const describeNumber = (value: number) =>
  numberFormat(getFormattingLocale() ?? 'en', { useGrouping: false, maximumFractionDigits: 20 }).format(value)

/** A value in a few words. */
function describeValue(t: Translate, value: unknown): string {
  if (typeof value === 'string')
    return isDay(value) ? formatDate(value) : isMoment(value) ? formatDateTime(value) : value
  if (typeof value === 'number') return describeNumber(value)
  if (typeof value === 'boolean') return value ? t('sync.conflict.yes', 'Yes') : t('sync.conflict.no', 'No')
  if (Array.isArray(value)) return value.map((entry) => describeValue(t, entry)).join(', ')
  if (!isRecord(value)) return String(value)
  const { quantity, startTime, endTime } = value // of a break
  if (startTime && endTime) return `${startTime}–${endTime}`
  const name = nameOf(value)
  if (name) return typeof quantity === 'number' ? `${quantity}× ${name}` : name
  const entries = Object.entries(value).filter(([field, entry]) => field !== 'id' && isGiven(entry))
  const facts = entries.filter(([, entry]) => typeof entry !== 'object')
  // What only holds others is told by them: nobody can choose between two empty texts.
  return (facts.length ? facts : entries)
    .map(([field, entry]) => [fieldName(t, field), describeField(t, [field], entry)])
    .filter(([, text]) => text)
    .map(([field = '', text]) => (isId(field) ? text : `${field}: ${text}`))
    .join(', ')
}
