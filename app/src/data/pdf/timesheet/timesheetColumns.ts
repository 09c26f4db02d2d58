import { roundMoney } from '@common/money'

export interface ShowFlags {
  showTravel?: boolean
  showNight?: boolean
  showSaturday?: boolean
  showSixthDay?: boolean
  showSunday?: boolean
  showHoliday?: boolean
  showMealPenalty?: boolean
  showTurnaround?: boolean
}

export interface ColumnSpec {
  /** The widths in points; "*" takes the rest of the line. */
  widths: (number | '*')[]
  colDefs: string[]
  /** Where the groups of columns begin, and the column after their last. */
  otStartIdx: number
  otEndIdx: number
  surchargeStartIdx: number
  surchargeEndIdx: number
  penaltyStartIdx: number
  penaltyEndIdx: number
}

const page = { pageWidth: 841.89, marginX: 30, cellPaddingX: 2 }

/** Fills the line of a page with columns that all have a width. */
export function fitColumnWidths(
  widths: readonly (number | '*')[],
  { pageWidth, marginX, cellPaddingX } = page,
): (number | '*')[] {
  const numbers = widths.filter((width) => typeof width === 'number' && Number.isFinite(width) && width > 0)
  if (!widths.length || numbers.length < widths.length) return [...widths]
  const room = pageWidth - 2 * marginX - widths.length * cellPaddingX
  const sum = (numbers as number[]).reduce((total, width) => total + width, 0)
  return (numbers as number[]).map((width) => roundMoney((width * room) / sum))
}

/** Notes need room for a few words. */
const leastNotes = 96

/** Narrows columns: the fixed widths of many are more than a page has, and what came last would fall off the paper. */
function leaveRoom(widths: readonly (number | '*')[]): (number | '*')[] {
  if (!widths.includes('*')) return fitColumnWidths(widths)
  const fixed = widths.reduce<number>((sum, width) => sum + (width === '*' ? 0 : width), 0)
  const room = page.pageWidth - 2 * page.marginX - widths.length * page.cellPaddingX - leastNotes
  if (fixed <= room) return [...widths]
  return widths.map((width) => (width === '*' ? width : roundMoney((width * room) / fixed)))
}

export function buildTimesheetColumns(
  show: ShowFlags,
  overtimeColumns: readonly { key: string }[],
  { includeCosts = false, includeNotes = false } = {},
): ColumnSpec {
  const widths: (number | '*')[] = []
  const colDefs: string[] = []
  const add = (key: string, width: number | '*', isShown: boolean | undefined = true) => {
    if (!isShown) return
    colDefs.push(key)
    widths.push(width)
  }
  add('day', 96)
  add('type', 60)
  add('call', 38)
  add('wrap', 38)
  add('break', 36)
  add('totalHrs', 42)
  add('travel', 38, show.showTravel ?? false)
  const otStartIdx = colDefs.length
  for (const { key } of overtimeColumns) add(key, 42)
  const otEndIdx = colDefs.length
  add('night', 48, show.showNight ?? false)
  add('saturday', 48, show.showSaturday ?? false)
  add('sixthDay', 48, show.showSixthDay ?? false)
  add('sunday', 48, show.showSunday ?? false)
  add('holiday', 48, show.showHoliday ?? false)
  const surchargeEndIdx = colDefs.length
  add('mealPenalty', 42, show.showMealPenalty ?? false)
  add('turnaround', 78, show.showTurnaround ?? false)
  const penaltyEndIdx = colDefs.length
  add('rateSurcharges', 62, includeCosts)
  add('notes', '*', includeNotes)
  return {
    widths: leaveRoom(widths),
    colDefs,
    otStartIdx,
    otEndIdx,
    surchargeStartIdx: otEndIdx,
    surchargeEndIdx,
    penaltyStartIdx: surchargeEndIdx,
    penaltyEndIdx,
  }
}
