import type { Box } from './marks'

export interface StampSettings {
  mode: 'text' | 'image'
  text: string
  /** All three in percent of the page's width and height. */
  x: number
  y: number
  width: number
}

/** A stamp's frame, as parts of its font size. */
const padding = 0.6
const frameHeight = 1.7
/** Where the stamp's letters stand, from the upper edge: their middle is the frame's. */
export const stampBaseline = frameHeight / 2 + 0.347

/** Where a stamp stands on a page. `textWidth` is the text's at size 1, `aspect` a picture's height by its width. */
export function layOutStamp(
  { mode, x, y, width: share }: StampSettings,
  page: { width: number; height: number },
  { textWidth = 0, aspect = 0 }: { textWidth?: number; aspect?: number },
): Box & { fontSize: number } {
  const width = (page.width * share) / 100
  const fontSize = width / (textWidth + 2 * padding)
  const height = mode === 'text' ? fontSize * frameHeight : width * (aspect || 0.5)
  // Pages of another shape still show all of it.
  const place = (percent: number, whole: number, size: number) =>
    Math.max(0, Math.min((whole * percent) / 100, whole - size))
  return { x: place(x, page.width, width), y: place(y, page.height, height), width, height, fontSize }
}
export const stampPadding = padding
