/*
 * Turns what a project holds into text and small blocks for the briefing. `hasContent` decides
 * what counts as nothing; `formatValue`, `joined` and the date range ask it first, so empty values
 * leave no label or separator behind. Blocks of text are made by `words`, where the given style
 * wins over the size and colour. Bookings are written and sorted by the same rule for their days.
 */
import { dayNumber } from '@common/wallTime'
import type { Content, Style } from 'pdfmake/interfaces'
import type { Translate } from '@/i18n'
import { formatPdfDate, formatPdfPeriod } from '@/shared/utils/paperDates'
import { isRecord } from '@/shared/utils/plain'
import { capitals } from '../paper'
import { pdfRuns } from '../pdfText'

export const ink = {
  primary: '#0f172a',
  secondary: '#374151',
  muted: '#64748b',
  divider: '#dbe1ea',
  border: '#cbd5e1',
  fill: '#ffffff',
  track: '#eef1f6',
}

/** Nothing to print: nothing there, an empty text or list, or a record without any of them. */
export function hasContent(value: unknown): boolean {
  if (value === undefined || value === null) return false
  if (typeof value === 'string') return value.trim() !== ''
  if (Array.isArray(value)) return value.some(hasContent)
  // An invalid date counts as nothing, which also keeps `toISOString` in `formatValue` from
  // throwing.
  if (value instanceof Date) return !Number.isNaN(value.getTime())
  // False and 0 are answers and count as content, NaN does not. So `{ a: '', b: [null] }` holds
  // nothing, but `{ a: 0 }` does.
  return isRecord(value) ? Object.values(value).some(hasContent) : !Number.isNaN(value)
}

/**
 * Works its way down through lists and records and drops what is empty at each level: `{ a: '', b:
 * [1, 2] }` gives "b: 1, 2". Keys are printed as they are stored, without translation.
 */
export function formatValue(value: unknown, t: Translate): string {
  if (!hasContent(value)) return ''
  if (Array.isArray(value)) {
    return value
      .filter(hasContent)
      .map((entry) => formatValue(entry, t))
      .join(', ')
  }
  // This is the day in UTC, whatever the time zone of the reader.
  if (value instanceof Date) return value.toISOString().slice(0, 10)
  if (typeof value === 'boolean') return value ? t('common.yes', 'Yes') : t('common.no', 'No')
  if (isRecord(value)) {
    return Object.entries(value)
      .filter(([, entry]) => hasContent(entry))
      .map(([key, entry]) => `${key}: ${formatValue(entry, t)}`)
      .join(' · ')
  }
  return String(value).trim()
}

/** The parts that say something, parted by the given sign. */
export const joined = (parts: readonly unknown[], separator: string): string =>
  parts
    .filter(hasContent)
    .map((part) => String(part).trim())
    .join(separator)

type TextStyle = Style & { width?: number | string }

/** Any text, also one that people typed: each sign gets a font that has it. */
export const words = (text: unknown, fontSize: number, color: string, style: TextStyle = {}): Content =>
  ({ text: pdfRuns(text), fontSize, color, ...style }) as Content

/** A small heading in capitals. */
export const eyebrow = (text: string, locale: string, style: TextStyle = {}): Content =>
  words(text.toLocaleUpperCase(locale), 7, ink.muted, { ...capitals(7), bold: true, ...style })

export const divider = (width: number, gap = 2): Content => ({
  canvas: [{ type: 'line', x1: 0, y1: 0, x2: width, y2: 0, lineWidth: 0.3, lineColor: ink.divider }],
  margin: [0, gap, 0, gap],
})

/**
 * The divider goes before each block but the first, so none stands at either end.
 */
export const withDividers = (blocks: readonly Content[], width: number, gap?: number): Content[] =>
  blocks.flatMap((block, index) => (index ? [divider(width, gap), block] : [block]))

interface KeyValue {
  label: string
  value: unknown
}

/** Labels and their values; null when none has any. */
export function renderKeyValueList(
  rows: readonly KeyValue[],
  t: Translate,
  labelWidth = 140,
): Content | null {
  // A row without text is dropped together with its label, while 0 and false stay, as "0" and
  // "No".
  const body = rows.flatMap(({ label, value }) => {
    const text = formatValue(value, t)
    return text ? [[words(label, 9, ink.muted), words(text, 9, ink.primary, { bold: true })]] : []
  })
  if (!body.length) return null
  return {
    table: { widths: [labelWidth, '*'], body },
    layout: {
      hLineWidth: () => 0,
      vLineWidth: () => 0,
      paddingTop: () => 3,
      paddingBottom: () => 3,
      paddingLeft: () => 0,
      paddingRight: () => 8,
    },
    margin: [0, 0, 0, 8],
  }
}

const isDay = (value: unknown): value is string =>
  typeof value === 'string' && !Number.isNaN(dayNumber(value))

/** "5 – 9 March 2026", as the gear list writes it; empty where one of them is no day. */
export function formatDateRangeCompact(start: unknown, end: unknown, locale: string): string {
  if (!hasContent(start) || !isDay(start)) return ''
  if (!hasContent(end)) return formatPdfDate(start, locale)
  // An end that is there but is no day empties the whole text, whereas a missing one leaves the
  // first day: "2026-03-05" with "soon" gives "", with "" it gives that day.
  return isDay(end) ? formatPdfPeriod({ start, end }, locale) : ''
}

interface Booked {
  dateMode?: string
  startDate?: string
  endDate?: string
  specificDates?: readonly string[]
}

/** The first day of something that is booked for some days; "" without one. */
export const startKeyOf = ({ dateMode, startDate = '', specificDates = [] }: Booked): string =>
  dateMode === 'specific' ? (specificDates.toSorted()[0] ?? '') : startDate

/**
 * With the mode "specific" only the single days count, even if a start and an end are still set.
 * They are sorted as text, which is their true order when written year first.
 */
export const bookedText = (booked: Booked, locale: string): string =>
  booked.dateMode === 'specific'
    ? (booked.specificDates ?? [])
        .toSorted()
        .map((day) => formatPdfDate(day, locale))
        .join(', ')
    : formatDateRangeCompact(booked.startDate, booked.endDate, locale)

/**
 * Sorts a copy and leaves the given list as it is. Entries without a first day have the key "" and
 * come first; those with the same day keep their order.
 */
export const byStart = <T extends Booked>(entries: readonly T[]): T[] =>
  entries.toSorted((a, b) => {
    if (startKeyOf(a) < startKeyOf(b)) return -1
    if (startKeyOf(a) > startKeyOf(b)) return 1
    return 0
  })

/** A letter on the tape of its camera. */
export const letterBadge = (letter: string, color: string, size: number): Content => ({
  svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="${size}" height="${size}" rx="${size / 5}" fill="${color}"/><text x="${size / 2}" y="${size * 0.71}" text-anchor="middle" font-family="Ubuntu" font-weight="bold" font-size="${size * 0.6}" fill="#ffffff">${letter}</text></svg>`,
  width: size,
  height: size,
})
