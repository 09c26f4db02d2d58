/*
 * Makes one table for each scene, with a head, the text of the scene if wanted, and a row for each
 * shot. columnsOf decides once which columns there are, and sceneTables runs the shots through
 * that list, so widths and cells stay in step. Head and text span the whole width, however many
 * columns that is. Helpers that return lists give an empty one for missing values, so nothing is
 * printed for them.
 */
import type { Column, Content, CustomTableLayout, TableCell } from 'pdfmake/interfaces'
import { escapeHtml } from '@/shared/utils/escapeHtml'
import { cameraBadge } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { richTextToPdfRuns } from './richTextToPdfRuns'
import type { PrintedScene, PrintedShot, ShotPaper } from './shotPaper'

const hairline = '#dbe1ea'
const ink = '#0f172a'

/**
 * Six points for each character and 12 around them: "101A" gets 36, while "12" would get 24 and is
 * raised to 26. roomForTags relies on the same sum, so a column made with it holds the widest tag
 * and its gap of 6.
 */
const widthOfTag = ({ number }: PrintedScene) => Math.max(26, 12 + number.length * 6)

/** The room for the numbers of scenes in a column: some are words, or have that of an episode before them. */
export const roomForTags = (scenes: readonly PrintedScene[]): number =>
  Math.max(44, ...scenes.map((scene) => widthOfTag(scene) + 6))

/** The scene's number on the colour of its strip; black on white it reads the same. */
export function sceneTag(scene: PrintedScene, isLowInk = false): Column {
  const { number, color } = scene
  const width = widthOfTag(scene)
  return {
    width: width + 6,
    stack: [
      {
        width,
        svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="14"><rect x=".5" y=".5" width="${width - 1}" height="13" rx="2" fill="${isLowInk ? '#ffffff' : color}" stroke="#94a3b8"/><text x="${width / 2}" y="10.2" text-anchor="middle" font-family="Ubuntu" font-weight="bold" font-size="9" fill="${ink}">${escapeHtml(number || '–')}</text></svg>`,
      },
    ],
  }
}

const layout: CustomTableLayout = {
  hLineWidth: (line, { table }) => {
    if (line === 0 || line === table.body.length) return 0
    if (line === 1) return 0.75
    return 0.5
  },
  hLineColor: (line) => (line === 1 ? ink : hairline),
  vLineWidth: () => 0,
  // The first column starts at the very edge, in line with what is printed around the table.
  paddingLeft: (column) => (column ? 6 : 0),
  paddingRight: () => 0,
  paddingTop: () => 4,
  paddingBottom: () => 4,
}

/**
 * Width and cell are kept in one object, so that a column is added or left out as a whole.
 */
interface ShotColumn {
  width: number | '*' | 'auto'
  cell: (shot: PrintedShot) => TableCell
}

/**
 * A list, to be spread into a stack: missing words then add no empty line.
 */
const small = (text: string | undefined, color: string): Content[] =>
  text ? [{ text: pdfRuns(text), fontSize: 7.5, color }] : []

const frameWidth = { portrait: 52, landscape: 74 }

/**
 * The shots are those of the whole paper, not of the scenes passed to sceneTables. If it is called
 * for a few scenes at a time, their tables still get the same columns.
 */
function columnsOf({ t, colors }: Paper, data: ShotPaper): ShotColumn[] {
  const { shows, isLowInk, isLandscape, ownColumns = [], scenes } = data
  const shots = scenes.flatMap((scene) => scene.shots)
  const width = frameWidth[isLandscape ? 'landscape' : 'portrait']
  // Frames need both the setting and at least one picture; otherwise their room goes to the column
  // of words.
  const hasFrames = shows.frames && shots.some(({ frame }) => frame)
  // In portrait there is no room for columns that only one project has.
  const ownWords = ({ own = [] }: PrintedShot) =>
    isLandscape ? [] : ownColumns.flatMap((name, index) => (own[index] ? `${name} ${own[index]}` : []))
  const minutesOf = (minutes: number) => t('preproduction.duration.minutes', '{minutes} min', { minutes })
  return [
    // A box to be ticked off with a pen.
    {
      width: 9,
      cell: () => ({ canvas: [{ type: 'rect', x: 0, y: 1, w: 7, h: 7, r: 1, lineColor: '#64748b' }] }),
    },
    {
      width: 24,
      cell: ({ number, isSub }) => ({ text: number, bold: !isSub, fontSize: isSub ? 8 : 10.5 }),
    },
    ...(hasFrames
      ? [
          {
            width,
            // In landscape a frame fits into 74 by 44.4 and that of a sub-shot into a width of
            // 55.5. Right alignment makes up for the difference, so that the frames end at the
            // same edge.
            cell: ({ frame, isSub }: PrintedShot): TableCell =>
              frame
                ? { image: frame, fit: [isSub ? width * 0.75 : width, width * 0.6], alignment: 'right' }
                : '',
          },
        ]
      : []),
    {
      width: '*',
      // In portrait the project's own columns are joined to the line on how the shot is made, each
      // value behind its column's name.
      cell: (shot) => ({
        stack: [
          { text: pdfRuns(shot.text, { bold: true }) },
          ...small([shot.how, ...ownWords(shot)].filter(Boolean).join(' · '), colors.muted),
          ...(shows.notes ? small(shot.notes, colors.details) : []),
        ],
      }),
    },
    ...(shows.camera
      ? [
          {
            width: isLandscape ? 150 : 100,
            // Without a camera there is no badge, and the lens and gear take the full width of the
            // cell.
            cell: ({ camera, lens, gear }: PrintedShot): TableCell => ({
              columns: [
                ...(camera ? [cameraBadge(camera, isLowInk)] : []),
                {
                  width: '*',
                  stack: [{ text: pdfRuns(lens, { bold: true }) }, ...small(gear, colors.muted)],
                },
              ],
            }),
          },
        ]
      : []),
    ...(shows.cast
      ? [
          {
            width: isLandscape ? 100 : 72,
            cell: ({ cast }: PrintedShot): TableCell => ({ text: pdfRuns(cast) }),
          },
        ]
      : []),
    ...(isLandscape
      ? ownColumns.map((_, index) => ({
          width: 70,
          // The values of a shot are found by position, so `own` must keep the order of
          // `ownColumns`.
          cell: ({ own }: PrintedShot): TableCell => ({ text: pdfRuns(own?.[index]) }),
        }))
      : []),
    ...(shows.times
      ? [
          {
            width: 54, // "Day 15, 08:00"
            // No minutes, or 0, print as nothing rather than as "0 min".
            cell: ({ minutes, time }: PrintedShot): TableCell => ({
              alignment: 'right',
              stack: [
                { text: minutes ? minutesOf(minutes) : '', noWrap: true },
                ...(time ? [{ text: time, fontSize: 7.5, color: colors.muted, noWrap: true }] : []),
              ],
            }),
          },
        ]
      : []),
  ]
}

/** A scene with its shots; its head comes again on the next page. */
export function sceneTables(paper: Paper, data: ShotPaper, scenes: readonly PrintedScene[]): Content[] {
  // Worked out before the loop, since the columns are the same for these scenes.
  const columns = columnsOf(paper, data)
  const { colors } = paper
  return scenes.map((scene) => {
    const head: TableCell = {
      colSpan: columns.length,
      columns: [
        sceneTag(scene, data.isLowInk),
        {
          width: '*',
          text: [
            ...pdfRuns(scene.heading, { bold: true, fontSize: 10 }),
            ...pdfRuns(scene.name ? `   ${scene.name}` : '', { color: colors.muted }),
          ],
        },
        {
          width: 'auto',
          text: [scene.time, scene.pages].filter(Boolean).join('   '),
          bold: true,
          noWrap: true,
        },
      ],
    }
    // pdfmake expects a cell for each column even below a colSpan. With the least number of
    // columns, the box, the number and the words, a spanning cell is followed by two empty ones.
    const fill = (count: number) => Array.from({ length: count }, (): TableCell => ({}))
    const rows = scene.shots.map((shot) => columns.map(({ cell }) => cell(shot)))
    // Without text the row is left out altogether, as an empty one would still take its padding
    // and a line.
    const text: TableCell[][] =
      data.shows.text && scene.body
        ? [
            [
              {
                colSpan: columns.length,
                text: richTextToPdfRuns(scene.body),
                color: colors.details,
                fontSize: 8,
              },
              ...fill(columns.length - 1),
            ],
          ]
        : []
    // The row after the head is kept on the same page with it, so that a head does not end a page
    // alone, and a row moves to the next page as a whole instead of being split.
    return {
      margin: [0, 0, 0, 12],
      layout,
      table: {
        headerRows: 1,
        keepWithHeaderRows: 1,
        dontBreakRows: true,
        widths: columns.map(({ width }) => width),
        body: [[head, ...fill(columns.length - 1)], ...text, ...rows],
      },
    }
  })
}
