import { readBitmap } from '@/data/cloud-storage/readBitmap'
import type { LocationSketch, SketchMark } from '@/data/records/project-sections/productionHub'
import { lineWidth, markScale, pinRadius, sketchRed } from './sketchLook'

/** Drawn sketches, kept for the next paper until somebody changes them: drawing takes longer than laying out a page. */
const drawn = new WeakMap<LocationSketch, Promise<string>>()

/**
 * The picture with its marks as one JPEG, for papers: lines below pins, whatever their order. Null without a picture;
 * throws when it can't be read.
 */
export async function renderSketchToDataUrl(sketch: LocationSketch | undefined): Promise<string | null> {
  if (!sketch?.image) return null
  const drawing = drawn.get(sketch) ?? drawSketch(sketch.image, sketch.annotations)
  drawn.set(sketch, drawing)
  try {
    return await drawing
  } catch (error) {
    drawn.delete(sketch) // The picture may still come from another device.
    throw error
  }
}

async function drawSketch(image: string, annotations: readonly SketchMark[] = []): Promise<string> {
  const picture = await readBitmap(image)
  if (!picture) throw new Error('The picture of the sketch is not here')
  const canvas = document.createElement('canvas')
  canvas.width = picture.width
  canvas.height = picture.height
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser offers no drawing surface')
  context.fillStyle = 'white' // JPEG has no transparency.
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0)
  picture.close()
  const scale = markScale(canvas.width, canvas.height)
  for (const mark of annotations) {
    if (mark.type === 'line') drawLine(context, mark, scale)
  }
  for (const mark of annotations) {
    if (mark.type === 'pin') drawPin(context, mark, scale)
  }
  return canvas.toDataURL('image/jpeg', 0.85)
}

function drawLine(
  context: CanvasRenderingContext2D,
  { points, color = sketchRed }: SketchMark & { type: 'line' },
  scale: number,
) {
  const [x, y, ...rest] = points
  if (x === undefined || y === undefined || rest.length < 2) return
  context.beginPath()
  context.moveTo(x, y)
  for (let index = 0; index + 1 < rest.length; index += 2)
    context.lineTo(rest[index] as number, rest[index + 1] as number)
  context.strokeStyle = color
  context.lineWidth = lineWidth * scale
  context.lineCap = 'round'
  context.lineJoin = 'round'
  context.stroke()
}

function drawPin(
  context: CanvasRenderingContext2D,
  { x, y, color = sketchRed, label }: SketchMark & { type: 'pin' },
  scale: number,
) {
  context.save()
  context.translate(x, y)
  context.scale(scale, scale)
  context.beginPath()
  context.arc(0, 0, pinRadius, 0, Math.PI * 2)
  context.fillStyle = color
  context.fill()
  context.strokeStyle = 'white'
  context.lineWidth = 2
  context.stroke()
  if (label) {
    context.font = 'bold 12px sans-serif'
    context.lineWidth = 0.5
    context.strokeText(label, pinRadius + 3, 4)
    context.fillText(label, pinRadius + 3, 4)
  }
  context.restore()
}
