import type { Box, PagePicture } from './letters'
import type { TextPart } from './makeRows'

export interface TextBlock extends Box {
  kind: 'text'
  parts: TextPart[]
  size: number
  align: 'left' | 'center' | 'right' | 'justify'
  /** The distance from the column's left edge. */
  indent: number
  label?: { text: string; width: number }
  /** Parts on one line that stand apart: where each begins, or ends. */
  tabs: { at: number; isRight: boolean }[]
  /** 1 to 3, by its size. */
  heading?: number
}

export interface Cell {
  /** The texts in the cell, line by line where lines are meant. */
  texts: TextBlock[]
  columns: number
  rows: number
}

export interface TableBlock extends Box {
  kind: 'table'
  /** The cells; null where one from the left or from above reaches. */
  rows: (Cell | null)[][]
  /** The widths of the columns in points. */
  widths: number[]
  /** Whether lines stand around all cells, only between rows, or nowhere. */
  lines: 'all' | 'rows' | 'none'
}

export interface PictureBlock extends PagePicture {
  kind: 'picture'
  /** The picture's file, once it is packed. */
  file?: { ending: 'jpg' | 'png'; bytes: Uint8Array }
}

export type Block = TextBlock | TableBlock | PictureBlock

export interface PageLayout {
  width: number
  height: number
  blocks: Block[]
}

export const textOf = ({ parts }: TextBlock): string => parts.map(({ text }) => text).join('')
