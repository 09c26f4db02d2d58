/** What is printed on one sticker. Without an address it has no code. */
export interface AssetLabel {
  url?: string
  title: string
  subtitle?: string
  /** Small print below, such as the serial number. */
  note?: string
}

/** All are A4, with their stickers in the middle; in millimetres. */
export const labelSheets = {
  '3x7': { columns: 3, rows: 7, width: 63.5, height: 38.1 },
  '2x7': { columns: 2, rows: 7, width: 99.1, height: 38.1 },
  '3x8': { columns: 3, rows: 8, width: 63.5, height: 33.9 },
} as const

export type LabelSheet = keyof typeof labelSheets

const page = { width: 210, height: 297 }
const gap = 2.5

export interface PlacedLabel {
  label: AssetLabel
  /** The upper left corner, in millimetres. */
  x: number
  y: number
}

/** Where each label is printed, page by page. A sheet of which some stickers are gone begins at `start`, from 0. */
export function labelPages(sheet: LabelSheet, labels: readonly AssetLabel[], start = 0): PlacedLabel[][] {
  const { columns, rows, width, height } = labelSheets[sheet]
  const left = (page.width - columns * width - (columns - 1) * gap) / 2
  const top = (page.height - rows * height) / 2
  const pages: PlacedLabel[][] = []
  for (const [index, label] of labels.entries()) {
    const place = start + index
    const onPage = place % (columns * rows)
    const placed = {
      label,
      x: left + (onPage % columns) * (width + gap),
      y: top + Math.floor(onPage / columns) * height,
    }
    const number = Math.floor(place / (columns * rows))
    pages[number] = [...(pages[number] ?? []), placed]
  }
  return pages.filter(Boolean)
}
