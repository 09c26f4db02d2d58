export interface WatermarkSettings {
  mode: 'text' | 'image'
  text: string
  /** The size on a page that is 595 points wide: the same mark looks alike on every size. */
  fontSizePx: number
  cols: number
  rows: number
}

export interface WatermarkTile {
  /** The cell of the mark, which doesn't leave it. */
  cell: { x: number; y: number; width: number; height: number }
  width: number
  height: number
  fontSize: number
}

/** The width that font sizes count on. */
export const usualWidth = 595

/** Where marks stand on a page, for the preview and the file alike. `contentAspect` is a picture's height by its width. */
export function layOutWatermark(
  { mode, fontSizePx, cols, rows }: WatermarkSettings,
  pageWidth: number,
  pageHeight: number,
  contentAspect = 0,
): WatermarkTile[] {
  const cellWidth = pageWidth / cols
  const cellHeight = pageHeight / rows
  const width = cellWidth * 0.9
  const height = mode === 'image' ? width * (contentAspect || 0.5) : Math.min(cellHeight * 0.9, width * 0.6)
  const fontSize = Math.min((fontSizePx * pageWidth) / usualWidth, cellWidth * 0.45)
  return Array.from({ length: cols * rows }, (_, index) => ({
    cell: {
      x: (index % cols) * cellWidth,
      y: Math.floor(index / cols) * cellHeight,
      width: cellWidth,
      height: cellHeight,
    },
    width,
    height,
    fontSize,
  }))
}
