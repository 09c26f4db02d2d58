/*
 * Works out where a line lies on the picture of a sensor mode, and what it measures in pixels,
 * millimetres and inches. Rectangles are fractions of the picture, so the same one can be
 * multiplied by pixels or by millimetres. frameLineRect and computeFrameLineMetrics both go
 * through placeLine to `place`, which gets the extent from fractionsOf and then adds centre and
 * offset. Only frameLineRect looks at the other lines.
 */
import { calculateImageCircle } from '@/data/camera-optics'
import type { SensorMode } from '@/data/devices'
import type { FrameLine } from './frameLine'

/** Fractions of the picture; an offset can move it partly outside. */
export interface FrameRect {
  left: number
  top: number
  right: number
  bottom: number
}

/**
 * In fractions of the picture too: 0.5 is the middle.
 */
export interface Point {
  cx: number
  cy: number
}

export interface PictureSize {
  width: number
  height: number
  /** False where the catalogue doesn't know them: these are no pixels of the camera. */
  isMeasured: boolean
}

/**
 * Takes the first two numbers with an x between them. Without a match both are undefined and fail
 * the comparison, as a zero does.
 */
function resolutionOf(mode: SensorMode | undefined) {
  const [, width, height] = /(\d+)\s*x\s*(\d+)/i.exec(mode?.resolution ?? '') ?? []
  return Number(width) > 0 && Number(height) > 0
    ? { width: Number(width), height: Number(height) }
    : undefined
}

/** The picture that lines are drawn on. Without pixels it is 1920 wide, in the shape of the sensor. */
export function pictureSizeOf(mode: SensorMode | undefined): PictureSize {
  const resolution = resolutionOf(mode)
  if (resolution) return { ...resolution, isMeasured: true }
  // 36 × 24 mm gives 2 / 3 and a height of 1280. If either measure is absent or 0, the shape is
  // 16:9.
  const shape = mode?.widthMm && mode.heightMm ? mode.heightMm / mode.widthMm : 9 / 16
  return { width: 1920, height: Math.round(1920 * shape), isMeasured: false }
}

/**
 * Offsets, `width` and `height` are in pixels of the picture. `aspect` is the shape after the
 * squeeze has been undone.
 */
interface Placement {
  aspect?: number
  squeeze: number
  scaling: number
  offsetLeft: number
  offsetTop: number
  center?: Point | null
  aspectLock: boolean
  width?: number
  height?: number
}

/**
 * Also the answer where a line can't be placed.
 */
const wholePicture: FrameRect = { left: 0, top: 0, right: 1, bottom: 1 }

/** Whole pairs of pixels, so that a centred line lies on whole pixels. */
const toEven = (pixels: number) => Math.round(pixels / 2) * 2

function fractionsOf(
  picture: { width: number; height: number },
  pictureRatio: number,
  { aspect = 0, squeeze, scaling, aspectLock, width = 0, height = 0 }: Placement,
): [width: number, height: number] {
  // Each side is limited by itself, so 5000 × 3000 on UHD becomes the whole picture. Scaling has
  // no effect on a size of its own.
  if (!aspectLock && width > 0 && height > 0)
    return [Math.min(width, picture.width) / picture.width, Math.min(height, picture.height) / picture.height]
  // On the sensor the image is still squeezed: 2.39 with a squeeze of 2 takes up only 1.195.
  const ratio = aspect / squeeze
  const scale = Math.min(1, Math.max(0.1, scaling))
  // The wider shape fills the width, the narrower one the height. 2.39 on 16:9 gives a width of 1
  // and a height of 0.744, both times the scale.
  return ratio >= pictureRatio
    ? [scale, (pictureRatio / ratio) * scale]
    : [(ratio / pictureRatio) * scale, scale]
}

function place(mode: SensorMode | undefined, size: PictureSize, placement: Placement): FrameRect {
  const { aspect, aspectLock, center, offsetLeft, offsetTop, width, height } = placement
  const hasShape = Boolean(aspect) || (!aspectLock && Boolean(width) && Boolean(height))
  // Millimetres are required even where the pixels are known. An aspect of 0 counts as none.
  if (!mode?.widthMm || !mode.heightMm || !hasShape) return wholePicture
  const ratio = size.isMeasured ? size.width / size.height : mode.widthMm / mode.heightMm
  let [across, down] = fractionsOf(size, ratio, placement)
  // A line with a borrowed centre keeps its exact size, since only around the middle of the
  // picture do even sizes give whole pixels.
  if (!center && size.isMeasured) {
    across = toEven(across * size.width) / size.width
    down = toEven(down * size.height) / size.height
  }
  const { cx, cy } = center ?? { cx: 0.5, cy: 0.5 }
  // From the centre back by half the width, in pixels, and then into fractions. The offset also
  // counts on top of a borrowed centre.
  const left = (cx * size.width - (across * size.width) / 2 + offsetLeft) / size.width
  const top = (cy * size.height - (down * size.height) / 2 + offsetTop) / size.height
  return { left, top, right: left + across, bottom: top + down }
}

/**
 * Unused so far: where a shape lies in the picture. Without pixels in the catalogue offsets and sizes in pixels mean
 * nothing.
 */
export function computeFrameLineRect(
  mode: SensorMode | undefined,
  aspect?: number,
  squeeze = 1,
  scaling = 1,
  offsetLeft = 0,
  offsetTop = 0,
  center?: Point | null,
  aspectLock = true,
  width?: number,
  height?: number,
): FrameRect {
  const resolution = resolutionOf(mode)
  // On a picture of 1 × 1, pixels and fractions are the same, so `place` needs no case of its own.
  // Its ratio then comes from the millimetres.
  const size = { ...(resolution ?? { width: 1, height: 1 }), isMeasured: Boolean(resolution) }
  const offsets = resolution ? { offsetLeft, offsetTop } : { offsetLeft: 0, offsetTop: 0 }
  return place(mode, size, { aspect, squeeze, scaling, ...offsets, center, aspectLock, width, height })
}

/**
 * A scaling of 0 counts as 1, like an absent one, and only an explicit false unlocks the aspect.
 */
const placeLine = (mode: SensorMode, line: FrameLine, squeeze: number, center?: Point): FrameRect =>
  place(mode, pictureSizeOf(mode), {
    aspect: line.aspectRatio,
    squeeze,
    scaling: line.scaling || 1,
    offsetLeft: line.offsetLeft ?? 0,
    offsetTop: line.offsetTop ?? 0,
    center,
    aspectLock: line.aspectLock !== false,
    width: line.frameLineW,
    height: line.frameLineH,
  })

/** Where a line lies among the others, one of which may lend it its centre. */
export function frameLineRect(
  mode: SensorMode,
  line: FrameLine,
  lines: readonly FrameLine[],
  squeeze = 1,
): FrameRect {
  // A line that is disabled, gone or the line itself lends nothing, and the middle of the picture
  // is used.
  const other = line.alignTo ? lines.find(({ id, enabled }) => enabled && id === line.alignTo) : undefined
  if (!other || other === line) return placeLine(mode, line, squeeze)
  // The other line is placed without its own `alignTo`. Chains are not followed, so two lines that
  // name each other can't loop.
  const { left, right, top, bottom } = placeLine(mode, other, squeeze)
  return placeLine(mode, line, squeeze, { cx: (left + right) / 2, cy: (top + bottom) / 2 })
}

const rounded = (value: number, decimals: number) => Math.round(value * 10 ** decimals) / 10 ** decimals
const inches = (mm: number) => rounded(mm / 25.4, 3)

/**
 * Gives FrameLineMetrics its shape as well. Callers get this very object, so it must not be
 * changed.
 */
const nothing = {
  widthPx: 0,
  heightPx: 0,
  leftOffset: 0,
  topOffset: 0,
  effectiveAR: 0,
  widthMm: 0,
  heightMm: 0,
  widthInch: 0,
  heightInch: 0,
  imageCircleMm: 0,
  imageCircleInch: 0,
  pixelCount: 0,
}
export type FrameLineMetrics = typeof nothing

/** What a line leaves of sensor and picture, wherever it is aligned. */
export function computeFrameLineMetrics(
  mode: SensorMode | undefined,
  line: FrameLine | undefined,
  squeeze = 1,
): FrameLineMetrics {
  if (!mode || !line) return nothing
  const size = pictureSizeOf(mode)
  const rect = placeLine(mode, line, squeeze)
  const across = rect.right - rect.left
  const down = rect.bottom - rect.top
  const widthPx = Math.round(across * size.width)
  const heightPx = Math.round(down * size.height)
  // Missing millimetres count as 0. `place` then returns the whole picture, so the pixels are
  // still those of the full size.
  const widthMm = rounded(across * (mode.widthMm ?? 0), 2)
  const heightMm = rounded(down * (mode.heightMm ?? 0), 2)
  // Uses the rounded millimetres, so that the circle fits the sizes returned with it.
  const imageCircleMm = calculateImageCircle(widthMm, heightMm)
  return {
    widthPx,
    heightPx,
    leftOffset: Math.round(rect.left * size.width),
    topOffset: Math.round(rect.top * size.height),
    effectiveAR: heightPx ? rounded(widthPx / heightPx, 3) : 0,
    widthMm,
    heightMm,
    widthInch: inches(widthMm),
    heightInch: inches(heightMm),
    imageCircleMm,
    imageCircleInch: inches(imageCircleMm),
    pixelCount: widthPx * heightPx,
  }
}
