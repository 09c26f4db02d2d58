import type { ToolOption } from '../../pdfTool'
import { paperOf, paperOption } from '../../sheets/paperSizes'
import type { PageShape } from '../content'

/** Pages as large as books have them, unless somebody wants to print. */
export const bookOptions = { paper: { ...paperOption, value: 'A5' } } as const satisfies Record<
  string,
  ToolOption
>
export type BookOptions = typeof bookOptions

export function bookPage(paper: string): PageShape {
  const [width, height] = paperOf(paper)
  return { width, height, margin: Math.round(width / 9) }
}
