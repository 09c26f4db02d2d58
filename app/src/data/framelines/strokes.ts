import type { thicknesses } from './frameLine'
import type { PictureSize } from './geometry'

/** The width of a line on a picture 1920 wide; it grows with the picture. */
const widths: Record<(typeof thicknesses)[number], number> = { thin: 2, medium: 4, thick: 8 }

/** The width of a line, even, so that a line on whole pixels has sharp edges. */
export const lineWidthOn = ({ width }: PictureSize, thickness: keyof typeof widths = 'thin') =>
  Math.max(2, Math.round((widths[thickness] * width) / 1920 / 2) * 2)

/** The length from the middle of the picture to each end of its centre mark. */
export const centerArm = ({ width }: PictureSize) => Math.round((width / 1920) * 30)
