/*
 * Reads a shoot schedule from a single day, a range, a list of periods or a record with older
 * field names, and gives three lists: preparation, shooting and return. `normalizeShootSchedule`
 * sorts the input into these lists and has `normalizeSchedulePeriod` read each entry, with its
 * dates as "YYYY-MM-DD" or "". `upgradeShootSchedule` uses the same path for stored values, but
 * only replaces one that is not in the current form and yields at least one dated period.
 */
import { parseGermanOrIsoDate, toIsoDay } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import { exactly, mapList, record, withFields } from '@/shared/utils/shape'
import type { SchedulePeriod, ShootSchedule } from '@/types'

/** "YYYY-MM-DD" in local time, from a calendar date or a time stamp; "" for anything else. */
const calendarDate = (value: unknown): string =>
  value instanceof Date || (typeof value === 'string' && /^\d{4}-\d{2}-\d{2}T/.test(value))
    ? toIsoDay(value)
    : (parseGermanOrIsoDate(value) ?? '')

/**
 * An empty start counts too, so blank rows do not make a schedule look outdated.
 */
const hasStart = (period: unknown): boolean => isRecord(period) && typeof period.start === 'string'

const emptyPeriod = (): SchedulePeriod => ({ start: '', end: '' })

export function normalizeSchedulePeriod(value: unknown): SchedulePeriod {
  if (typeof value === 'string') return { start: calendarDate(value), end: '' }
  const source = Array.isArray(value) ? { start: value[0], end: value[1] } : value
  if (!isRecord(source)) return emptyPeriod()
  // `??` passes over null and undefined only: an empty `start` is taken as it is, and `from` is
  // not tried.
  const start = calendarDate(source.start ?? source.from ?? source.begin)
  const end = calendarDate(source.end ?? source.to ?? source.until)
  // A lone end becomes the start, because periods without a start are filtered out for
  // calculations. Id and location are not carried over.
  if (!start && end) return { start: end, end: '' }
  const period: SchedulePeriod = { start, end }
  // Copied even when null, so a location that was cleared differs from one that was never set.
  if ('locationId' in source) period.locationId = source.locationId as string
  if (typeof source.id === 'string' && source.id) period.id = source.id
  return exactly(value, period)
}

const periodFields = ['start', 'end', 'from', 'until', 'begin', 'to']

/**
 * Reads a schedule in any form that it ever had. Editors want at least one row to type into (`keepEmpty`);
 * calculations ask for the periods that have a date.
 */
export function normalizeShootSchedule(
  value: unknown,
  { keepEmpty = true }: { keepEmpty?: boolean } = {},
): ShootSchedule {
  const periods = (source: unknown): SchedulePeriod[] => {
    const entries: unknown[] = Array.isArray(source) ? source : source ? [source] : []
    const normalized = mapList(entries, normalizeSchedulePeriod) as SchedulePeriod[]
    if (keepEmpty) return normalized.length ? normalized : [emptyPeriod()]
    // `filter` makes a new list even if it removes nothing; checking first lets an unchanged list
    // keep its identity.
    return normalized.every(({ start }) => start) ? normalized : normalized.filter(({ start }) => start)
  }
  const onlyShooting = (source: unknown): ShootSchedule => ({
    prepPeriods: periods([]),
    shootingPeriods: periods(source),
    returnDays: periods([]),
  })
  if (!isRecord(value)) return onlyShooting(value)
  const { prepPeriods, shootingPeriods, returnDays } = value
  // A bare range such as `{ from, until }` is one shooting period, unless the record also has one
  // of the three lists.
  if (periodFields.some((field) => field in value) && !(prepPeriods ?? shootingPeriods ?? returnDays))
    return onlyShooting(value)
  return withFields(value as unknown as ShootSchedule, {
    prepPeriods: periods(prepPeriods ?? value.prepPeriod ?? value.prep),
    shootingPeriods: periods(shootingPeriods ?? value.shootingPeriod ?? value.shoot ?? value.shooting),
    returnDays: periods(returnDays ?? value.returnDay ?? value.return ?? value.returns),
  })
}

/** Dashboards and papers read a schedule as it is stored, so an older form is rewritten on load; others stay. */
export function upgradeShootSchedule(value: unknown): unknown {
  const { prepPeriods, shootingPeriods, returnDays } = record(value)
  // Absent lists do not count against the current form: `shootingPeriods` alone is enough if its
  // entries have a start. With none of the three, the length 0 sends the value on to be converted.
  const periods = [prepPeriods, shootingPeriods, returnDays].filter((entry) => entry !== undefined)
  const isCurrent = periods.length && periods.every(Array.isArray) && periods.flat().every(hasStart)
  if (!value || isCurrent) return value
  const schedule = normalizeShootSchedule(value, { keepEmpty: false })
  const { length } = [...schedule.prepPeriods, ...schedule.shootingPeriods, ...schedule.returnDays]
  // If no dated period was found, the stored value stays, so content that could not be read is not
  // replaced by empty lists.
  return length ? schedule : value
}
