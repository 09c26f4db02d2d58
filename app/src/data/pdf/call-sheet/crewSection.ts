import type { Content, TableCell } from 'pdfmake/interfaces'
import type { CallSheetDay } from '@/data/call-sheets'
import { crewName, departmentLabel } from '@/data/call-sheets'
import type { PaperCrewRow } from '@/data/call-sheets/callSheetDay'
import { capitals } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { ink, orDash, sheetTable, timeWithDay } from './pieces'

/** "TEMP" is said on every set, in all languages. */
const statusText = ({ isTemporary, status }: PaperCrewRow, t: Paper['t']) => {
  if (isTemporary) return 'TEMP'
  if (status === 'tentative') return t('callSheet.crew.tentative', 'Tentative')
  return t('callSheet.crew.confirmed', 'Confirmed')
}

export function appendCrewRow(
  body: TableCell[][],
  row: PaperCrewRow,
  schedule: CallSheetDay['schedule'],
  { t, colors }: Pick<Paper, 't' | 'colors'>,
): void {
  const isSettled = !row.isTemporary && row.status !== 'tentative'
  const cells: TableCell[] = [
    { text: pdfRuns(crewName(row.name, t), {}, 22) },
    { text: pdfRuns(orDash(row.role), {}, 26) },
    { text: statusText(row, t), color: isSettled ? colors.muted : ink.attention },
    { text: row.callTime || schedule.crewCall || t('callSheet.pdf.tbd', 'TBD'), bold: true },
    { text: row.wrapTime || schedule.wrap || '—' },
    { text: pdfRuns(row.note), color: colors.muted },
  ]
  body.push(cells.map((cell) => ({ fontSize: 8, ...(cell as object) }) as TableCell))
}

/** From this many people on the crew stands near the top of a page, where people look for names. */
const longFrom = 16
/** The heading's level, by which the paper knows a long list of the crew. */
export const crewLevel = 2

/** Everybody who works on the day, by department. */
export function buildCrewSection(day: CallSheetDay, paper: Paper): Content[] {
  const { crew, schedule } = day
  const { t, colors, locale } = paper
  const count = crew.reduce((sum, { rows }) => sum + rows.length, 0)
  if (!count) return []
  const rows: TableCell[][] = []
  for (const group of crew) {
    const first = rows.length
    for (const row of group.rows)
      appendCrewRow(rows, { ...row, callTime: timeWithDay(row.callTime, day, paper) }, schedule, paper)
    // The department stands in the row of its first person: so it never ends a page alone.
    const [name, ...others] = rows[first] ?? []
    if (!name || crew.length < 2) continue
    const heading = {
      text: pdfRuns(departmentLabel(group.department, t).toLocaleUpperCase(locale)),
      ...capitals(7),
      bold: true,
      color: colors.brand,
      noWrap: true,
      margin: [0, 3, 0, 2] as [number, number, number, number],
    }
    rows[first] = [
      { stack: [heading, name as Content] },
      // A blank of the same height keeps the whole row on one line. Each cell has its own: laid out once, it has no height.
      ...others.map((cell): TableCell => ({ stack: [{ ...heading, text: ' ' }, cell as Content] })),
    ]
  }
  const table = sheetTable(
    paper,
    t('callSheet.pdf.crew', 'Crew'),
    [
      { title: t('callSheet.pdf.name', 'Name'), width: 108 },
      { title: t('callSheet.pdf.role', 'Role'), width: 122 },
      { title: t('callSheet.pdf.status', 'Status'), width: 44 },
      { title: t('callSheet.pdf.callShort', 'Call'), width: 30 },
      { title: t('callSheet.pdf.wrap', 'Wrap'), width: 30 },
      { title: t('callSheet.pdf.notes', 'Notes'), width: '*' },
    ],
    rows as Content[][],
    { padding: 1.35 },
  )
  return [count >= longFrom ? { ...table, headlineLevel: crewLevel } : { stack: [table], unbreakable: true }]
}
