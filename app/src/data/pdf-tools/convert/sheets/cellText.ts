import type { CellObject } from '@e965/xlsx'
import { format, isDateFormat } from 'numfmt'
import { getFormattingLocale } from '@/shared/utils/numberFormat'

/** Days between the two calendars from which workbooks count. */
const daysUntil1904 = 1462

/** "The short date of whoever reads": the file doesn't say which one. */
const shortDate = /^m\/d\/yy(?= h:mm$|$)/

export interface CellWriting {
  /** "de-DE": whose points and commas, and whose names of months. */
  locale: string
  countsFrom1904: boolean
}

export const currentWriting = (countsFrom1904 = false): CellWriting => ({
  locale: getFormattingLocale() ?? Intl.NumberFormat().resolvedOptions().locale,
  countsFrom1904,
})

function formatValue(pattern: string, value: unknown, { locale, countsFrom1904 }: CellWriting): string {
  const settled = pattern.replace(shortDate, locale.startsWith('de') ? 'dd.mm.yyyy' : 'm/d/yyyy')
  try {
    const isLate = countsFrom1904 && typeof value === 'number' && isDateFormat(settled)
    return format(settled, isLate ? value + daysUntil1904 : value, { locale })
  } catch {
    return format('General', value, { locale }) // A pattern of another program's own.
  }
}

/** What a cell shows, by its own format. */
export function cellText(cell: CellObject, writing: CellWriting): string {
  const pattern = typeof cell.z === 'string' ? cell.z : 'General'
  switch (cell.t) {
    case 'n':
      return formatValue(pattern, cell.v, writing).trim()
    case 's':
      return (pattern.includes('@') ? formatValue(pattern, cell.v, writing) : String(cell.v ?? '')).trimEnd()
    case 'b':
      return formatValue('General', cell.v, writing)
    case 'e':
      return cell.w ?? '#ERROR'
    default:
      return ''
  }
}
