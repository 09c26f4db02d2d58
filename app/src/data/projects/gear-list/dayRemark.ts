/*
 * Writes the days and the camera label of a category into its name, in brackets, and reads such a
 * name back into its fields. Reading tries a span first, then single dates, and gives null when
 * the brackets hold neither. Both directions rely on the same order: days first, camera label
 * last, parted by a comma and a space.
 */
import { dayNumber, twoDigits } from '@common/wallTime'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import type { Category } from '@/types'

type Days = Pick<Category, 'dateMode' | 'startDate' | 'endDate' | 'specificDates'>

/** Gear that comes for some days says for which, and for which camera: "Grip (8.1.2027)". */
export function nameWithDays({
  name,
  dateMode,
  specificDates = [],
  startDate,
  endDate,
  packageCardLabel,
}: Days & Pick<Category, 'name' | 'packageCardLabel'>): string {
  const days =
    dateMode === 'specific' ? specificDates.map(formatDate).join(', ') : formatDateSpan(startDate, endDate)
  const remark = [days, packageCardLabel].filter(Boolean).join(', ')
  return `${name || 'Uncategorized'}${remark && ` (${remark})`}`
}

/**
 * The year may be missing, as in the first half of "8.1. – 10.1.2027".
 */
const dateForm = /^(\d{1,2})\.(\d{1,2})\.(\d{4})?$/

function readDate(text: string, usualYear = ''): string {
  const [, day = '', month = '', year = usualYear] = dateForm.exec(text.trim()) ?? []
  const date = `${year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`
  return Number.isNaN(dayNumber(date)) ? '' : date
}

function readSpan(text: string): { startDate: string; endDate: string } | null {
  const [first = '', last = ''] = text.split(' – ')
  // The end is read first because it lends its year to a start without one: "8.1." becomes
  // 2027-01-08.
  const endDate = readDate(last)
  const startDate = readDate(first, endDate.slice(0, 4))
  return startDate && endDate ? { startDate, endDate } : null
}

/** Reads it again; nothing for a name with other words in brackets, such as "Camera (A)". */
export function readNameWithDays(text: string): (Days & { name: string }) | null {
  // Only the last brackets count, so "Camera (A) (8.1.2027)" keeps "Camera (A)" as its name.
  const [, name = '', remark = ''] = /^(.+) \(([^()]*)\)$/.exec(text) ?? []
  const parts = remark.split(', ')
  const span = readSpan(parts[0] ?? '')
  const specificDates = parts.flatMap((part) => readDate(part) || [])
  if (!span && !specificDates.length) return null
  // What follows the days goes back into the name: "Grip (8.1.2027, A Cam)" gives "Grip (A Cam)"
  // and one date.
  const camera = parts.slice(span ? 1 : specificDates.length).join(', ')
  const named = camera ? `${name} (${camera})` : name
  return span
    ? { name: named, dateMode: 'range', ...span }
    : { name: named, dateMode: 'specific', specificDates }
}
