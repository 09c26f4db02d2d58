/** Of a sketch on the screen and on paper, in pixels of its picture. */
export const pinRadius = 8
export const lineWidth = 3
export const sketchRed = '#ef4444'
/** Ink for pictures of any place, the same in every look. */
export const sketchColors = [sketchRed, '#3b82f6', '#22c55e', '#f59e0b', '#8b5cf6', '#ffffff'] as const
/** Pixels of the longer side: enough for a page, and small enough that pins stay visible on it. */
export const largestPicture = 1000
