/*
 * Turns the shooting days into pdfmake content, one table for each day. A day's title and facts
 * become the header row, and its entries pass through one row builder that tells scenes from
 * blocks. Both kinds yield five cells, to match the five column widths. The tag column is measured
 * once over the scenes of all days, so that the tables line up below one another.
 */
import type { Content, TableCell } from 'pdfmake/interfaces'
import { lightHorizontalLines, paperFacts } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { roomForTags, sceneTag } from './sceneTable'
import type { PrintedBlock, PrintedScene, ShotPaper } from './shotPaper'

/**
 * A scene with an empty list of shots still counts as a scene, since the key decides and not its
 * content.
 */
const isBlock = (entry: PrintedScene | PrintedBlock): entry is PrintedBlock => !('shots' in entry)

/** The shooting days one after the other, each with its scenes and what lies between them. */
export function schedulePages(paper: Paper, { days = [], shows, isLowInk }: ShotPaper): Content[] {
  const { colors } = paper
  const row = (entry: PrintedScene | PrintedBlock): TableCell[] => {
    if (isBlock(entry)) {
      // The name spans two columns, and pdfmake wants a placeholder for a cell that a span covers:
      // hence the empty object.
      return [
        { text: entry.time, color: colors.muted },
        '',
        { text: pdfRuns(entry.name), color: colors.muted, colSpan: 2 },
        {},
        { text: entry.length, alignment: 'right', color: colors.muted, noWrap: true },
      ]
    }
    // Of "09:00 – 10:40" the part before the first space is printed, "09:00"; without a time the
    // cell stays empty.
    return [
      { text: (entry.time ?? '').split(' ')[0] ?? '', bold: true },
      { columns: [sceneTag(entry, isLowInk)] },
      {
        stack: [
          { text: pdfRuns(entry.heading, { bold: true }) },
          ...(entry.name ? [{ text: pdfRuns(entry.name), color: colors.muted, fontSize: 8 }] : []),
          ...(shows.text
            ? entry.shots.map(
                ({ number, text, time }): Content => ({
                  text: [`${time ?? ''}  `, { text: `${number}  `, bold: true }, ...pdfRuns(text)],
                  fontSize: 8,
                  margin: [0, 2, 0, 0],
                }),
              )
            : []),
        ],
      },
      { text: pdfRuns(shows.cast ? entry.cast : '') },
      {
        alignment: 'right',
        stack: [
          { text: entry.length ?? '', noWrap: true },
          ...(entry.pages ? [{ text: entry.pages, fontSize: 8, color: colors.muted, noWrap: true }] : []),
        ],
      },
    ]
  }
  // Blocks have no tag: the empty array makes flatMap drop them before the width is measured.
  const tags = roomForTags(
    days.flatMap(({ entries }) => entries.flatMap((entry) => (isBlock(entry) ? [] : entry))),
  )
  return days.map(({ title, facts, entries }): Content => {
    const head = {
      colSpan: 5,
      stack: [
        { text: pdfRuns(title), bold: true, fontSize: 12, color: colors.brand, margin: [0, 6, 0, 5] },
        ...paperFacts(
          paper,
          facts.map(({ label, value }) => ({ label, values: [value] })),
        ),
      ],
    } as TableCell
    return {
      margin: [0, 0, 0, 12],
      layout: lightHorizontalLines,
      table: {
        // A day stays with its first scene, and comes again where it goes on.
        headerRows: 1,
        keepWithHeaderRows: 1,
        dontBreakRows: true,
        widths: [32, tags, '*', 110, 60],
        body: [[head, {}, {}, {}, {}], ...entries.map(row)],
      },
    }
  })
}
