import type { Chart } from './charts/chart'
import type { ConversionLosses } from './losses'

/** Text with one look. What is left out is as usual; a new line within a paragraph is "\n". */
export interface TextRun {
  text: string
  bold?: boolean
  italics?: boolean
  underline?: boolean
  strike?: boolean
  /** Small, above or below the line. */
  script?: 'sup' | 'sub'
  /** "#RRGGBB". */
  color?: string
  /** "#RRGGBB", behind the text. */
  mark?: string
  /** An address in the web, or "#" and the `anchor` of a paragraph. */
  link?: string
  /** The `anchor` of a paragraph, whose page stands here in place of the text. */
  pageOf?: string
}

export interface PictureRun {
  /** The file as it stands in the document, of any format. */
  picture: Uint8Array
  /** The width in points; without it the picture has its own size. */
  width?: number
  height?: number
}

export interface ChartRun {
  chart: Chart
  /** The width in points. */
  width: number
  height: number
}

/** Text that stands apart from its paragraph, in a frame: it follows below. */
export interface BoxRun {
  box: readonly Block[]
}

export type Run = TextRun | PictureRun | ChartRun | BoxRun

export const paragraphStyles = [
  'title',
  'subtitle',
  'heading1',
  'heading2',
  'heading3',
  'heading4',
  'normal',
  'list',
  'note',
  'code',
] as const
export type ParagraphStyle = (typeof paragraphStyles)[number]

export interface Paragraph {
  style: ParagraphStyle
  runs: readonly Run[]
  align?: 'center' | 'right' | 'justify'
  /** Begins on a new page. */
  startsPage?: boolean
  /** The label of a list's item as it is to be printed: "3.2", "(a)", "•". The highest level is 0. */
  list?: { level: number; label: string }
  /** The target of links. */
  anchor?: string
}

export interface TableCell {
  blocks: readonly Block[]
  /** How many columns and rows it takes. The places that it covers have no cells of their own. */
  columns?: number
  rows?: number
  /** "#RRGGBB". */
  fill?: string
}

export interface Table {
  rows: readonly (readonly TableCell[])[]
  /** The proportions of the columns; without them they are as wide as what they hold. */
  widths?: readonly number[]
  /** How many rows are repeated on each page. */
  headRows?: number
  /** Begins on a new page. */
  startsPage?: boolean
}

export type Block = Paragraph | Table

/** The page in points: width, height, and the margin on all sides. */
export interface PageShape {
  width: number
  height: number
  margin: number
}

/** What every reader gives, whatever the file was. */
export interface Content {
  blocks: readonly Block[]
  /** A4, unless it says more. */
  page?: PageShape
  title?: string
  losses?: ConversionLosses
}

export const isTable = (block: Block): block is Table => 'rows' in block
