/*
 * Turns laid-out blocks into the paragraphs, tables and pictures of the docx library. Text goes
 * through setText, which makes a run of each part with setPart; setTable uses setText again for
 * what its cells hold. Blocks measure in points, while the library wants twips for places, half
 * points for letters and pixels for pictures, so each value is converted where it is handed over.
 * Options that don't apply are mostly passed as undefined, which leaves them out of the document.
 */
import {
  AlignmentType,
  BorderStyle,
  ExternalHyperlink,
  HeadingLevel,
  ImageRun,
  PageNumber,
  Paragraph,
  type ParagraphChild,
  Table,
  TableCell,
  TableLayoutType,
  TableRow,
  TabStopType,
  TextRun,
  UnderlineType,
  WidthType,
} from 'docx'
import type { PictureBlock, TableBlock, TextBlock } from '../layout/blocks'
import { pageCountMark, pageMark } from '../layout/headsAndFeet'
import type { FlowBlock } from '../layout/joinPages'
import type { TextPart } from '../layout/makeRows'

/**
 * A twip is a twentieth of a point: 36 points are 720. Rounded, as the format takes whole numbers
 * here.
 */
export const twips = (points: number) => Math.round(points * 20)
/**
 * Reduced instead of spread into Math.max, which fails on very long lists. An empty list gives 0.
 */
export const most = (list: readonly number[]) => list.reduce((a, b) => Math.max(a, b), 0)
/**
 * An empty list gives Infinity, so callers have to expect that.
 */
export const least = (list: readonly number[]) =>
  list.reduce((a, b) => Math.min(a, b), Number.POSITIVE_INFINITY)

const alignments = {
  left: undefined,
  center: AlignmentType.CENTER,
  right: AlignmentType.RIGHT,
  justify: AlignmentType.JUSTIFIED,
} as const
/**
 * The place in the list is the heading's level; 0 is plain text.
 */
const headings = [undefined, HeadingLevel.HEADING_1, HeadingLevel.HEADING_2, HeadingLevel.HEADING_3]

const fields: Readonly<Record<string, string>> = {
  [pageMark]: PageNumber.CURRENT,
  [pageCountMark]: PageNumber.TOTAL_PAGES,
}
/** White letters stood on a colour that stays behind. */
const isPale = (color: string) => [1, 3, 5].every((at) => Number.parseInt(color.slice(at, at + 2), 16) > 225)

function setPart({ text, look }: TextPart, isHeading: boolean): ParagraphChild {
  // The brackets in the pattern keep the marks and tabs as pieces of their own. "Page " before a
  // page mark thus becomes the words and then a live page number field. The size is doubled
  // because the library counts in half points: 11 becomes 22.
  const run = new TextRun({
    children: text
      .split(new RegExp(`(${pageMark}|${pageCountMark}|\t)`))
      .filter(Boolean)
      .map((part) => fields[part] ?? part),
    bold: look.bold || undefined,
    italics: look.italics || undefined,
    size: look.size * 2,
    font: look.font || undefined,
    // Headings have a colour of their own in most programs.
    color: look.color && !isPale(look.color) ? look.color.slice(1) : isHeading ? '000000' : undefined,
    superScript: look.script === 'sup' || undefined,
    subScript: look.script === 'sub' || undefined,
    underline: look.link ? { type: UnderlineType.SINGLE } : undefined,
  })
  return look.link ? new ExternalHyperlink({ children: [run], link: look.link }) : run
}

interface Setting {
  space?: number
  startsPage?: boolean
  /** Stays on the page of what follows. */
  isHead?: boolean
  /**
   * Reference of a numbering the document has to define. With it the program draws the label, and
   * the label's text is left out.
   */
  list?: string
}

export function setText(
  { parts, align, indent, label, tabs, heading = 0 }: TextBlock,
  { space = 0, startsPage, isHead, list }: Setting = {},
) {
  // The first line starts this far left of the indent, and the text after the label lines up with
  // the rest. With an indent of 36 and a label 18 wide, the label starts at 18 and the text at 36.
  const hanging = label ? twips(label.width) : undefined
  // A label outside a list is written as text in the look of the first part, and its tab leads to
  // the hanging indent.
  const shown =
    label && !list ? [{ text: `${label.text}\t`, look: parts[0]?.look } as TextPart, ...parts] : parts
  return new Paragraph({
    children: shown.map((part) => setPart(part, heading > 0)),
    heading: headings[heading],
    keepNext: heading > 0 || isHead || undefined,
    alignment: alignments[align],
    indent: indent || hanging ? { left: twips(indent), hanging } : undefined,
    numbering: list ? { reference: list, level: 0 } : undefined,
    tabStops: tabs.map(({ at, isRight }) => ({
      type: isRight ? TabStopType.RIGHT : TabStopType.LEFT,
      position: twips(at),
    })),
    spacing: { before: twips(Math.min(space, 60)), after: 0 },
    pageBreakBefore: startsPage || undefined,
  })
}

const none = { style: BorderStyle.NONE, size: 0, color: 'auto' }
const line = { style: BorderStyle.SINGLE, size: 4, color: 'A3A3A3' }

export function setTable(
  { rows, widths, lines, left, headRows = 0 }: TableBlock & { headRows?: number },
  edge: number,
): Table {
  // Three cases: 'none' draws nothing, 'all' draws the full grid, and any other value draws just
  // the lines between rows.
  const level = lines === 'none' ? none : line
  const upright = lines === 'all' ? line : none
  const lastLine = lines === 'all' ? line : none
  return new Table({
    rows: rows.map(
      (cells, index) =>
        new TableRow({
          tableHeader: index < headRows,
          cantSplit: true,
          children: cells.flatMap((cell, column) => {
            // A null place has no cell of its own. It is skipped here rather than filtered out
            // earlier, so that column still points at the right width.
            if (!cell) return []
            // With widths of 50, 70 and 80, a cell at column 1 that spans two columns is 150 wide.
            const width = widths.slice(column, column + cell.columns).reduce((sum, own) => sum + own, 0)
            // A cell must hold at least one paragraph, so an empty one gets a blank paragraph.
            return new TableCell({
              children: cell.texts.length ? cell.texts.map((text) => setText(text)) : [new Paragraph({})],
              columnSpan: cell.columns,
              rowSpan: cell.rows,
              width: { size: twips(width), type: WidthType.DXA },
            })
          }),
        }),
    ),
    layout: TableLayoutType.FIXED,
    columnWidths: widths.map(twips),
    width: { size: twips(widths.reduce((sum, width) => sum + width, 0)), type: WidthType.DXA },
    indent: { size: twips(Math.max(0, left - edge)), type: WidthType.DXA },
    margins: {
      left: lines === 'all' ? 60 : 0,
      right: lines === 'all' ? 60 : 0,
      top: 40,
      bottom: 40,
      marginUnitType: WidthType.DXA,
    },
    borders: {
      top: lastLine,
      bottom: lastLine,
      left: upright,
      right: upright,
      insideHorizontal: level,
      insideVertical: upright,
    },
  })
}

export function setPicture(block: FlowBlock & PictureBlock, room: number, edge: number): Paragraph[] {
  if (!block.file) return []
  const { bytes, ending } = block.file
  const width = block.right - block.left
  const height = block.bottom - block.top
  // Shrinks what is wider than the room and never enlarges: 600 points in a room of 450 give 0.75,
  // for width and height alike.
  const scale = Math.min(1, room / width)
  // 96 pixels and 72 points both make an inch, so 72 points are 96 pixels. At least 1, so that a
  // hairline doesn't vanish.
  const pixels = (points: number) => Math.max(1, Math.round((points * scale * 96) / 72))
  // The indent is held between 0 and what room the scaled picture leaves, so it doesn't stick out
  // on the right.
  return [
    new Paragraph({
      children: [
        new ImageRun({
          type: ending,
          data: bytes,
          transformation: { width: pixels(width), height: pixels(height) },
        }),
      ],
      indent: { left: twips(Math.max(0, Math.min(block.left - edge, room - width * scale))) },
      spacing: { before: twips(Math.min(block.space, 60)), after: 0 },
      pageBreakBefore: block.startsPage || undefined,
    }),
  ]
}
