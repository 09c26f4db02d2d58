/*
 * Paints a `FinderFrame` with canvas calls, for the screen and for a PNG three times as large.
 * Both go through `paint`, which works in a picture 640 units wide and leaves the size to a scale.
 * The order inside it matters: background, people from far to near, colour grading, then the
 * corner marks. The export adds its lines of text last, so the look does not tint them.
 */
import {
  type ActorProjection,
  buildBurnInLines,
  type CubeLut,
  frameFileName,
  gradePixels,
  type resolveViewfinderLook,
  type ViewfinderMetadata,
} from '@/data/preproduction/viewfinder'
import { saveFile } from '@/shared/utils/io/saveFile'

export interface FinderFrame {
  /** The people in the picture, the farthest first. */
  people: readonly { id: string; label: string; projection: ActorProjection }[]
  /** The picture's width divided by its height. */
  aspect: number
  look: ReturnType<typeof resolveViewfinderLook>
  lut: CubeLut | null
  metadata: ViewfinderMetadata
}

const width = 640
/** How far a person out of focus is blurred at most, in pixels. */
const mostBlur = 8

/**
 * An aspect of 1.78 gives 640 / 1.78 = 359.6, rounded to 360.
 */
const heightOf = ({ aspect }: FinderFrame) => Math.round(width / aspect)

function paintPerson(
  context: CanvasRenderingContext2D,
  { label, projection }: FinderFrame['people'][number],
  height: number,
  focus: number | undefined,
) {
  const { x, y, sizeFraction, distance } = projection
  // Somebody far away still gets 4 % of the height, so that they do not vanish.
  const high = Math.max(0.04, sizeFraction) * height
  // People are as slim in a wide frame as in a narrow one.
  const wide = Math.max(0.02 * width, high * 0.34)
  // The projection counts from the middle of the picture: x 0 lies at 320, x -0.5 at the left
  // edge.
  const left = (0.5 + x) * width
  const feet = (0.5 + y) * height
  // Somebody at 5 m with the focus at 3 m is blurred by 2 * 1.5 = 3 pixels and painted at 0.92 -
  // 0.12 = 0.8 opacity. Without a focus distance everyone is sharp.
  const blur = Math.min(mostBlur, Math.abs(distance - (focus ?? distance)) * 1.5)
  context.globalAlpha = 0.92 - blur * 0.04
  context.fillStyle = '#2a2d33'
  context.filter = blur >= 1 ? `blur(${blur.toFixed(1)}px)` : 'none'
  context.beginPath()
  context.ellipse(left, feet - high * 0.92, wide * 0.19, high * 0.08, 0, 0, Math.PI * 2)
  context.fill()
  context.beginPath()
  context.moveTo(left - wide * 0.5, feet - high * 0.72)
  context.quadraticCurveTo(left, feet - high * 0.92, left + wide * 0.5, feet - high * 0.72)
  context.lineTo(left + wide * 0.3, feet)
  context.lineTo(left - wide * 0.3, feet)
  context.closePath()
  context.fill()
  // Reset before the label, which has to stay sharp and opaque.
  context.filter = 'none'
  context.globalAlpha = 1
  if (!label) return
  context.font = '600 20px sans-serif'
  context.textAlign = 'center'
  const half = context.measureText(label).width / 2 + 8
  // A close-up cuts the head off: the name stays in the picture.
  const top = Math.min(height - 34, Math.max(44, feet - high - 34))
  // Half the label and 4 units of margin stay inside each side, so a person at the edge keeps a
  // readable name.
  const middle = Math.min(width - half - 4, Math.max(half + 4, left))
  context.fillStyle = 'rgb(255 255 255 / 0.85)'
  context.fillRect(middle - half, top, half * 2, 28)
  context.fillStyle = '#16181c'
  context.fillText(label, middle, top + 21)
}

/** Paints the picture in the finder, alike on the screen and in the file. */
function paint(context: CanvasRenderingContext2D, frame: FinderFrame, scale: number) {
  const { people, look, lut, metadata } = frame
  const height = heightOf(frame)
  // Replaces the transform instead of adding to it, so painting the same canvas again does not
  // scale twice.
  context.setTransform(scale, 0, 0, scale, 0, 0)
  context.fillStyle = '#d9dcdd'
  context.fillRect(0, 0, width, height)
  context.fillStyle = '#b3aea6'
  context.fillRect(0, height * 0.62, width, height)
  for (const person of people) paintPerson(context, person, height, metadata.focusDistanceM)
  if (look.steps.length || lut) {
    // Pixel access ignores the transform, hence the scaled size. A neutral look without a table
    // skips this costly step.
    const pixels = context.getImageData(0, 0, width * scale, height * scale)
    gradePixels(pixels.data, look, lut)
    context.putImageData(pixels, 0, 0)
  }
  context.strokeStyle = '#16181c'
  context.lineWidth = 2
  context.beginPath()
  for (const [x, y] of [
    [1, 1],
    [-1, 1],
    [-1, -1],
    [1, -1],
  ] as const) {
    // The signs point from each corner into the picture: [1, 1] starts at 24, 24 and runs 28 units
    // down and to the right.
    const left = x > 0 ? 24 : width - 24
    const top = y > 0 ? 24 : height - 24
    context.moveTo(left, top + y * 28)
    context.lineTo(left, top)
    context.lineTo(left + x * 28, top)
  }
  context.stroke()
}

export function drawFinder(canvas: HTMLCanvasElement, frame: FinderFrame): void {
  const height = heightOf(frame)
  // Setting a canvas size clears it even if the value is the same, so it is only set when it
  // differs.
  if (canvas.width !== width) canvas.width = width
  if (canvas.height !== height) canvas.height = height
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (context) paint(context, frame, 1)
}

/** The frame with what is known of the shot below it, as a PNG. */
export async function exportViewfinderFrame(frame: FinderFrame): Promise<void> {
  const scale = 3
  const height = heightOf(frame)
  const canvas = document.createElement('canvas')
  canvas.width = width * scale
  canvas.height = height * scale
  const context = canvas.getContext('2d')
  if (!context) return
  paint(context, frame, scale)
  context.font = '600 13px sans-serif'
  // `paintPerson` leaves the alignment centred. The scale set by `paint` still applies, so
  // positions below stay in the 640 wide picture.
  context.textAlign = 'left'
  const lines = buildBurnInLines(frame.metadata)
  for (const [index, line] of lines.entries()) {
    // Lines are stacked upwards from the bottom: three of them at height 360 lie at 310, 328 and
    // 346.
    const y = height - 14 - (lines.length - 1 - index) * 18
    context.lineWidth = 3
    context.strokeStyle = '#16181c'
    // The outline goes first, so that the white letters lie on top of it.
    context.strokeText(line, 62, y)
    context.fillStyle = '#ffffff'
    context.fillText(line, 62, y)
  }
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  if (image) await saveFile(image, frameFileName(frame.metadata))
}
