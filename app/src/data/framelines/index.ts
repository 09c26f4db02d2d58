// Frame lines: their geometry, their drawing, and the files that cameras read.

export { lineLabel, readAspectRatio, wholeRatio, withAspectRatio, withOwnSize } from './aspectRatio'
export { buildCameraXml, isKnownToCameraXml, readsCameraXml } from './cameraXml'
export { drawLeader } from './drawing/drawLeader'
export type { Leader, LeaderPictures, LeaderText } from './drawing/leader'
export { drawDimensionArrow, drawSiemensStar } from './drawing/marks'
export {
  defaultColor,
  type FrameLine,
  freeLineId,
  lineStyles,
  longestSide,
  mostLines,
  readFrameLines,
  squeezes,
  thicknesses,
} from './frameLine'
export {
  computeFrameLineMetrics,
  computeFrameLineRect,
  type FrameLineMetrics,
  type FrameRect,
  type PictureSize,
  pictureSizeOf,
} from './geometry'
export { type Outline, outlinesOf } from './outlines'
export { type SharedSetup, sanitizeSharedSetup } from './sharedSetup'
export { centerArm } from './strokes'
export { buildFrameLinesSvg } from './svg'
