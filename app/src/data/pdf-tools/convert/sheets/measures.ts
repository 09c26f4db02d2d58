/** The page in points. */
export const page = { width: 842, height: 595 }
export const margin = 30
export const bodySize = 9
export const headerSize = 10
export const padding = 3
export const border = 0.5
/** A column is never narrower for its own sake, nor wider, however much it holds. */
export const narrowest = 60
export const widest = 200
/** Where the table begins, below the sheet's name. */
export const tableTop = 55
/** As parts of the size: a line of Ubuntu, what of it lies above the letters' feet, and a line of Chinese, Japanese or Korean. */
export const lineHeight = 1.121
export const ascent = 0.932
export const asianLineHeight = 1.448
