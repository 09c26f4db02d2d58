import type { Content as Node } from 'pdfmake/interfaces'
import type { Block, PageShape } from '../content'
import type { PreparedPicture } from './preparePictures'

/** The size of text in tables. */
export const cellSize = 10

/** What all pieces of one document share. */
export interface Setting {
  pictures: ReadonlyMap<Uint8Array, PreparedPicture>
  page: PageShape
  anchors: ReadonlySet<string>
  /** Tables hold tables: deeper than three, their cells follow each other as text. */
  depth: number
  setBlocks: (blocks: readonly Block[], width: number, setting: Setting) => Node[]
}
