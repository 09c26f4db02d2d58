import type { PictureSize } from '../geometry'
import type { Outline } from '../outlines'

/** Sizes of texts count on a picture 1920 wide, and grow with it. */
export interface LeaderText {
  text: string
  size: number
}

/** A test picture for the head of a take: who shoots what with which lines, and whether it is sharp and whole. */
export interface Leader {
  size: PictureSize
  /** The first one frames the picture: stars and arrows belong to it. */
  outlines: readonly Outline[]
  title?: LeaderText
  /** The texts below the title, on one line. */
  subtitle: readonly LeaderText[]
  facts: readonly (LeaderText & { label: string })[]
  /** How many stars there are: one in the middle, or five with those in the corners. */
  stars: 0 | 1 | 5
  hasScales: boolean
  /** Width and height of the first line, in words. */
  arrows?: readonly [width: string, height: string]
  /** Black without it. */
  isGrey: boolean
  centerMarker: boolean
}

export interface LeaderPictures {
  logo?: ImageBitmap
  background?: ImageBitmap
}
