/*
 * Turns one week of computed entries into pdfmake content: a heading, a table, and the week's
 * totals as plain numbers. The column keys in `spec.colDefs` drive it: the same list yields the
 * row of heads, the cells of each day and the sums, which keeps the rows in step with
 * `spec.widths`. For each key `hoursInColumn` decides whether a column is added up, and the day
 * cells and the sums both follow that answer. A row above the heads spans groups of columns by the
 * index bounds in the spec.
 */
import { roundMoney } from '@common/money'
import { dayMs, dayNumber } from '@common/wallTime'
import type { Content, ContentTable, Margins, TableCell } from 'pdfmake/interfaces'
import { type ComputedEntry, countWorkDays, type Figures } from '@/data/time-tracking'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { hoursInColumn, type OvertimeColumn, textInColumn } from './columnValues'
import type { ColumnSpec } from './timesheetColumns'
import type { TimesheetOptions } from './timesheetData'
import type { WeekGroup } from './weekGroups'

export interface WeekLabels {
  /** "Week" in the language of the paper. */
  week?: string
  /** Heads of the columns by their key. */
  columns: Readonly<Record<string, string>>
  groups: { day: string; time: string; overtime: string; surcharges: string; penalties: string }
  currency: string
  days: (count: number) => string
  overtimeColumns: readonly OvertimeColumn[]
}

interface WeekTableProps {
  paper: Paper
  figures: Figures
  options: TimesheetOptions
}

export interface WeekAggregates {
  days: number
  pay: number
  /**
   * Sums by column key. In a week with entries, a column of words has no key here.
   */
  hours: Readonly<Record<string, number>>
}

/** The amounts before them end at the right. */
const notesMargin: Margins = [10, 0, 0, 0]

/**
 * Cuts up an ISO day by position: "2026-02-09" becomes "09.02." in every language.
 */
const dayAndMonth = (day: string) => `${day.slice(8)}.${day.slice(5, 7)}.`

/** A week: its heading, a row for each day and their sums. */
export function buildWeekTable(
  group: WeekGroup<ComputedEntry>,
  spec: ColumnSpec,
  labels: WeekLabels,
  { paper, figures, options }: WeekTableProps,
): { tableDef: Content; table: ContentTable; aggregates: WeekAggregates } {
  const { t, colors, locale } = paper
  const { colDefs } = spec
  // `cellOf` passes midnight in UTC, so the weekday has to be read in UTC too; a zone west of it
  // would name the day before.
  const weekday = new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' })
  // Zero hours print as nothing, so the days that have hours stand out in a column.
  const clockText = (value: number) => (value ? figures.hours(value) : '')

  const cellOf = (key: string, entry: ComputedEntry): TableCell => {
    // Compared with undefined, not by truth: 0 is a valid number of hours and must end here as a
    // blank cell on the right.
    const hours = hoursInColumn(key, entry, options)
    if (hours !== undefined) return { text: clockText(hours), alignment: 'right', bold: key === 'totalHrs' }
    if (key === 'day') {
      return {
        text: [
          { text: `${weekday.format(dayNumber(entry.date) * dayMs)} `, bold: true },
          { text: dayAndMonth(entry.date), color: colors.muted },
        ],
      }
    }
    // Shows the rest itself, and just on days that violate it, even if other days have a value in
    // `restHours`.
    if (key === 'turnaround') {
      return {
        alignment: 'right',
        text: entry.hasTurnaroundViolation ? `${figures.hours(entry.restHours ?? 0)} h` : '',
      }
    }
    if (key === 'rateSurcharges')
      return { text: figures.money(entry.totalEarnings), bold: true, alignment: 'right' }
    const isWord = key === 'type' || key === 'notes'
    return {
      text: pdfRuns(textInColumn(key, entry, t), {}, 12),
      ...(isWord ? { color: colors.details } : { alignment: 'right' }),
      ...(key === 'notes' && { margin: notesMargin }),
    }
  }

  // `hoursInColumn` decides by the key alone, so one undefined value marks the whole column as
  // words and leaves it out. The sum is rounded once after adding, not day by day.
  const hours = Object.fromEntries(
    colDefs.flatMap((key) => {
      const values = group.entries.map((entry) => hoursInColumn(key, entry, options))
      if (values.some((value) => value === undefined)) return []
      return [[key, roundMoney((values as number[]).reduce((sum, value) => sum + value, 0))]]
    }),
  )
  const aggregates: WeekAggregates = {
    days: countWorkDays(group.entries),
    pay: roundMoney(group.entries.reduce((sum, entry) => sum + entry.totalEarnings, 0)),
    hours,
  }
  // Columns of words have no sum; `?? 0` turns them into blank cells through `clockText`, so this
  // row keeps a cell for every column.
  const sums = colDefs.map((key): TableCell => {
    if (key === 'day') return { text: labels.days(aggregates.days), bold: true }
    const text = key === 'rateSurcharges' ? figures.money(aggregates.pay) : clockText(hours[key] ?? 0)
    return { text, bold: true, alignment: 'right' }
  })

  // The order counts: `headerRows: 2` repeats the first two rows on each page, and `isStrong`
  // expects the sums in the last row.
  const body = [
    groupHeads(spec, labels, colors.brand),
    colDefs.map(
      (key): TableCell => ({
        text: pdfRuns(labels.columns[key] ?? '', {}, 14),
        alignment: key === 'day' || key === 'type' || key === 'notes' ? 'left' : 'right',
        fontSize: 7,
        color: colors.muted,
        ...(key === 'notes' && { margin: notesMargin }),
      }),
    ),
    ...group.entries.map((entry) => colDefs.map((key) => cellOf(key, entry))),
    sums,
  ]
  const isStrong = (line: number) => line <= 2 || line >= body.length - 1
  return {
    tableDef: {
      text: `${labels.week || 'Week'} ${group.weekNumber} (${dayAndMonth(group.weekStart)} – ${dayAndMonth(group.weekEnd)})`,
      style: 'weekHeader',
      margin: [0, 8, 0, 2],
    },
    table: {
      margin: [0, 0, 0, 6],
      fontSize: 8,
      table: { headerRows: 2, keepWithHeaderRows: 1, dontBreakRows: true, widths: spec.widths, body },
      layout: {
        hLineWidth: (line) => (isStrong(line) ? 0.5 : 0.3),
        hLineColor: (line) => (isStrong(line) ? colors.brand : colors.line),
        vLineWidth: () => 0,
        paddingLeft: () => 1,
        paddingRight: () => 1,
        paddingTop: () => 4,
        paddingBottom: () => 4,
      },
    },
    aggregates,
  }
}

/** The first head names what some columns have in common. */
function groupHeads(spec: ColumnSpec, { groups, currency }: WeekLabels, color: string): TableCell[] {
  // `to` is the column after the last one covered. Day and type are the first two columns, hence
  // the fixed 0 to 2. Columns from `penaltyEndIdx` on get a head each, so the spans together cover
  // the full row.
  const heads: [text: string, from: number, to: number][] = [
    [groups.day, 0, 2],
    [groups.time, 2, spec.otStartIdx],
    [groups.overtime, spec.otStartIdx, spec.otEndIdx],
    [groups.surcharges, spec.surchargeStartIdx, spec.surchargeEndIdx],
    [groups.penalties, spec.penaltyStartIdx, spec.penaltyEndIdx],
    ...spec.colDefs.flatMap((key, index): [string, number, number][] =>
      index < spec.penaltyEndIdx ? [] : [[key === 'rateSurcharges' ? currency : '', index, index + 1]],
    ),
  ]
  // A group without columns has equal bounds and drops out. pdfmake wants a placeholder for each
  // further column that a `colSpan` covers: a span of 4 is followed by three empty cells.
  return heads
    .filter(([, from, to]) => to > from)
    .flatMap(([text, from, to]): TableCell[] => [
      {
        text,
        colSpan: to - from,
        bold: true,
        fontSize: 7.5,
        color,
        alignment: from === 0 ? 'left' : 'right',
      },
      ...Array.from({ length: to - from - 1 }, () => ({}) as TableCell),
    ])
}
