/*
 * Prints camera takes as one table per roll, below the credits and a strip of counts. `build`
 * groups the rows by day, camera and roll, then flattens the groups into a list of rolls that
 * carry their date and camera. That list gives the headings and tables, and also the counts of
 * cameras and rolls. `rollTable` picks its columns anew for each roll, so neighbouring tables may
 * differ in shape.
 */
import type { Content } from 'pdfmake/interfaces'
import type { CameraLogColumn, CameraLogFilter, ReportCredit } from '@/data/camera-logs'
import { cameraLogFilterWords, groupCameraLogsByRoll } from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { buildCameraReportStatStrip } from '../camera-report/buildCameraReportStatStrip'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface CameraReportData {
  project: string
  client?: string
  credits: ReportCredit[]
  /** What the tables say, in this order; a column that a roll leaves empty is not printed there. */
  columns: CameraLogColumn[]
  rows: CameraLogRow[]
  /** Ids of takes with a number that another one has too, also where that one is left out here. */
  doubled?: readonly string[]
  /** By which the rows were chosen. */
  filter?: CameraLogFilter
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    cameraReport: CameraReportData
  }
}

/**
 * Nine credits make rows of four, four and one.
 */
const factsInRow = 4
const longestInLine = 14

/** Columns whose values head each table. */
const inHeading = new Set(['date', 'camera', 'roll'])

/**
 * A column missing here is sized to its content, and its short values are kept from wrapping.
 */
const widths: Partial<Record<CameraLogColumn['id'], number | 'auto' | '*'>> = {
  lens: '*',
  filter: '*',
  notes: '*',
}

function rollTable(
  paper: Paper,
  columns: readonly CameraLogColumn[],
  rows: readonly CameraLogRow[],
  doubled: ReadonlySet<string>,
): Content {
  const { t, colors } = paper
  // A new one for each take: pdfmake prints an object in its first place alone.
  const numberTwice = () => ({
    text: pdfRuns(t('cameraLogs.doubled', 'Number twice')),
    fontSize: 7,
    color: colors.muted,
    noWrap: true,
  })
  // Date, camera and roll already stand in the heading. Other columns stay if at least one take of
  // this roll has a value, so the stars get a column just where a take is circled.
  const filled = columns.filter(({ id }) => !inHeading.has(id) && rows.some((row) => row[id]))
  // If lens, filter and notes are all empty in a roll, the last column left is stretched instead.
  // With slate and take alone, take gets the '*'.
  const hasWide = filled.some(({ id }) => widths[id] === '*')
  return paperTable(
    paper,
    filled.map(({ id, label }, index) => ({
      title: id === 'circled' ? '' : t(`cameraLogs.columns.${id}`, label),
      // Something has to take the rest of the line.
      width: widths[id] ?? (!hasWide && index === filled.length - 1 ? '*' : 'auto'),
    })),
    rows.map((row) =>
      filled.map(({ id }) => {
        // The star column has no title and returns early, so the raw value is not printed.
        if (id === 'circled') return { text: pdfRuns(row.circled ? '★' : '') }
        const value = {
          text: pdfRuns(row[id]),
          bold: id === 'take' || Boolean(row.circled),
          // Short values stay in one line; the wide columns have room for theirs.
          noWrap: !widths[id] && String(row[id] ?? '').length <= longestInLine,
        }
        // The mark goes under the number in the same cell, which leaves the count of cells per row
        // unchanged.
        return id === 'take' && doubled.has(row.id) ? { stack: [value, numberTwice()] } : value
      }),
    ),
  )
}

/** Every take by day, camera and roll, as a lab and an editor read it. */
const cameraReport: PdfDocument<CameraReportData> = {
  build: ({ project, client, credits, columns, rows, doubled, filter }, paper) => {
    const { t, locale, colors } = paper
    // Stays empty without a filter, and the subtitle then drops it.
    const chosen = filter ? cameraLogFilterWords(filter, t, locale).join(', ') : ''
    const kind = t('cameraLogs.pdf.title', 'Camera report')
    const days = groupCameraLogsByRoll(rows)
    // Keeps the order of the groups, which is the order in which the tables are printed.
    const rolls = days.flatMap(({ date, cameras }) =>
      cameras.flatMap(({ camera, rolls }) => rolls.map((roll) => ({ date, camera, ...roll }))),
    )
    // Takes without a date are left out here but still get a table, headed 'No date'. The span
    // below runs from the last entry to the first, so it relies on the order in which the days are
    // grouped.
    const dates = days.flatMap(({ date }) => date || [])
    // Counts a roll once per camera, even if it runs over two days: A/1 on both days is one roll,
    // A/1 and B/1 are two. Takes without a roll name add nothing, and a count of 0 is passed on as
    // null.
    const named = new Set(rolls.flatMap(({ camera, roll }) => (roll ? `${camera}/${roll}` : [])))
    const cameras = [...new Set(rolls.flatMap(({ camera }) => camera || []))].sort()
    const facts = credits.map(({ label, name }) => ({ label, values: [name] }))
    const factRows = Array.from({ length: Math.ceil(facts.length / factsInRow) }, (_, index) =>
      facts.slice(index * factsInRow, (index + 1) * factsInRow),
    )
    // The project may be empty, and the kind then serves as title. `doubled` may be missing as
    // well: a Set made from undefined is empty, so no take is marked.
    return paperDocument(paper, {
      kind,
      title: project || kind,
      subtitle: [client, chosen && t('cameraLogs.pdf.only', 'Only {takes}', { takes: chosen })]
        .filter(Boolean)
        .join(' · '),
      orientation: 'landscape',
      content: [
        ...factRows.flatMap((row) => paperFacts(paper, row)),
        ...buildCameraReportStatStrip(
          [
            { label: t('cameraLogs.pdf.days', 'Days'), value: formatDateSpan(dates.at(-1), dates[0]) },
            { label: t('cameraLogs.pdf.cameras', 'Cameras'), value: cameras.join(', ') },
            { label: t('cameraLogs.pdf.rolls', 'Rolls'), value: named.size || null },
            { label: t('cameraLogs.pdf.takes', 'Takes'), value: rows.length },
            {
              label: t('cameraLogs.pdf.circled', 'Circled'),
              value: rows.filter(({ circled }) => circled).length,
            },
          ],
          colors.muted,
        ),
        ...rolls.flatMap(({ date, camera, roll, rows: takes }): Content[] => [
          {
            text: pdfRuns(
              [
                formatDate(date) || t('cameraLogs.noDate', 'No date'),
                camera && t('ui.tape.camera', '{letter} Cam', { letter: camera }),
                roll && t('cameraLogs.roll', 'Roll {roll}', { roll }),
              ]
                .filter(Boolean)
                .join('  ·  '),
            ),
            bold: true,
            fontSize: 10.5,
            color: colors.category,
            margin: [0, 4, 0, 3],
            headlineLevel: 1,
          },
          rollTable(paper, columns, takes, new Set(doubled)),
        ]),
      ],
    })
  },
}
export default cameraReport
