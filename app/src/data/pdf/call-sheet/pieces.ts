import { dayNumber, toDay } from '@common/wallTime'
import type { Alignment, Content, ContentTable, Margins, TableCell } from 'pdfmake/interfaces'
import { type CallSheetDay, isAfterMidnight } from '@/data/call-sheets'
import { GREY_66, STATUS_AMBER_DARK } from '@/shared/utils/pdfColors'
import { capitals, lightHorizontalLines, paperCaption } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/** The ink of a call sheet beside that of all papers. It has to read in black and white too. */
export const ink = { alarm: '#b91c1c', attention: STATUS_AMBER_DARK, phone: '#1d4ed8', note: GREY_66 }

export const sectionHeader = (
  { locale, colors }: Paper,
  text: string,
  color = colors.brand,
  margin: Margins = [0, 11, 0, 2],
): Content => ({
  text: pdfRuns(text.toLocaleUpperCase(locale)),
  ...capitals(9),
  bold: true,
  color,
  margin,
})

/** Label over value. */
export const fact = (paper: Paper, label: string, value: string, color?: string): Content => ({
  stack: [
    paperCaption(paper, label),
    { text: pdfRuns(value), bold: true, lineHeight: 1.1, ...(color && { color }), margin: [0, 0, 0, 5] },
  ],
})

/** Title and content stay on one page when they are short. */
export const section = (paper: Paper, title: string, ...content: Content[]): Content => ({
  stack: [sectionHeader(paper, title), ...content],
  unbreakable: true,
})

/** "00:30 Mon": the time of a sheet that belongs to the morning after names its day, or somebody comes a night too early. */
export function timeWithDay<Time extends string | undefined>(
  time: Time,
  { date, schedule }: Pick<CallSheetDay, 'date' | 'schedule'>,
  { locale }: Pick<Paper, 'locale'>,
): Time | string {
  if (!isAfterMidnight(time, schedule)) return time
  const next = new Date(`${toDay(dayNumber(date) + 1)}T12:00`)
  return `${time} ${next.toLocaleDateString(locale, { weekday: 'short' })}`
}

interface SheetColumn {
  title: string
  width: number | 'auto' | '*'
  align?: Alignment
}

/** Title and head repeat on every page, never stand alone at the end of one, and no row is split. */
export function sheetTable(
  paper: Paper,
  title: string,
  columns: readonly SheetColumn[],
  rows: readonly (readonly (Content | undefined)[])[],
  { padding = 2.2, color = paper.colors.brand, top = 11 } = {},
): ContentTable {
  const cell = (content: Content | undefined, align: Alignment | undefined): TableCell => {
    const node =
      typeof content === 'string' || content === undefined ? { text: pdfRuns(content ?? '') } : content
    return { fontSize: 8, ...(align && { alignment: align }), ...(node as object) } as TableCell
  }
  const { hLineWidth, ...lines } = lightHorizontalLines
  return {
    margin: [0, top, 0, 0],
    layout: {
      ...lines,
      hLineWidth: (line, node) => (line < 2 ? 0 : (hLineWidth?.(line, node) ?? 0)),
      paddingTop: (line) => (line === 0 ? 0 : padding),
      paddingBottom: (line) => (line === 0 ? 0 : padding),
    },
    table: {
      headerRows: 2,
      keepWithHeaderRows: 1,
      dontBreakRows: true,
      widths: columns.map(({ width }) => width),
      body: [
        [
          { ...(sectionHeader(paper, title, color, [0, 0, 0, 0]) as object), colSpan: columns.length },
          ...columns.slice(1).map(() => ({})),
        ] as TableCell[],
        columns.map(
          ({ title: name, align }) =>
            ({
              ...(paperCaption(paper, name, [0, 0, 0, 0]) as object),
              alignment: align,
              noWrap: true,
            }) as TableCell,
        ),
        ...rows.map((row) => columns.map(({ align }, index) => cell(row[index], align))),
      ],
    },
  }
}

export const bold = (text: string | undefined, style: object = {}): Content => ({
  text: pdfRuns(text),
  bold: true,
  ...style,
})
export const small = ({ colors }: Paper, text: string | undefined): Content => ({
  text: pdfRuns(text),
  color: colors.muted,
})
export const orDash = (text: string | undefined): string => text || '—'

/** Several short sections side by side. Each width stands for the section of the same place. */
export const sideBySide = (parts: readonly { width: number | '*'; stack: Content[] }[]): Content[] => {
  const filled = parts.filter(({ stack }) => stack.length)
  return filled.length ? [{ columns: filled, columnGap: 14 }] : []
}
