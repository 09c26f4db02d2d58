/** Sizes of a sketch on the screen and on paper, in pixels of its picture. */
export const pinRadius = 8
export const lineWidth = 3
export const sketchRed = '#ef4444'
/** Colours for marks on pictures of any place, the same in every look. */
export const sketchColors = [sketchRed, '#3b82f6', '#22c55e', '#f59e0b', '#8b5cf6', '#ffffff'] as const
/** Pixels of the longer side: enough for a page, and small enough that pins stay visible on it. */
export const largestPicture = 1000

/** How large papers print a sketch at most, in points. */
const printed = { width: 500, height: 300 }
/** Points for each pixel of a mark: a name of 12 pixels is then as large as the text around the picture. */
const readable = 0.625

/** How much larger the marks of a picture are drawn, so that they can be read on paper. */
export const markScale = (width: number, height: number): number =>
  Math.max(1, readable / Math.min(printed.width / width, printed.height / height))
