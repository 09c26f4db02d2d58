import { formatDistance, rulerOf } from '@/data/preproduction/floorplan'
import { boundsOf, fitView } from '@/data/preproduction/moodboard'
import { throughSteps } from '@/shared/utils/inSlices'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { PatchTable } from '../lights/patchTable'
import { drawPatchList, patchListHeight } from './drawPatchList'
import { drawPlan } from './drawPlan'
import { drawingOf, type PlanContent, type PlanFrame } from './frame'
import { paperPalette } from './palette'
import { listedTags, placeTags } from './placeTags'

export interface PlanPicture {
  content: PlanContent
  images: PlanFrame['images']
  /** The lamps of the plan, listed below it. */
  patch: PatchTable
}

const usualWidth = 1600
const pixelRatio = 2
/** So large is a word of ten pixels on paper, in points: as small as people read without glasses. */
const smallestPrint = 7
/** A file is mostly printed on a page. */
const page = { width: 780, height: 520 }

interface PictureOptions {
  width?: number
  room?: typeof page
  /** The lamps are listed elsewhere on the page. */
  isListed?: boolean
  /** To draw on: whoever makes several pictures gives them all the same one, which is much faster. */
  canvas?: HTMLCanvasElement
}

/** The whole plan as a picture on white, wherever the screen looks at the moment. The page answers meanwhile. */
export async function renderFloorPlanImage(
  { content, images, patch }: PlanPicture,
  type: 'image/png' | 'image/jpeg' = 'image/png',
  { width = usualWidth, room, isListed, canvas = document.createElement('canvas') }: PictureOptions = {},
): Promise<{ image: Blob; width: number; height: number } | null> {
  const boxes = content.nodes.map((node) => {
    const drawing = drawingOf(node, content.isPlot, content.ppm)
    // An open door reaches as far as it is wide.
    const box = node.properties.swing ? { ...drawing, height: 2 * drawing.width } : drawing
    const x = node.x - box.width / 2
    const y = node.y - box.height / 2
    return { x, y, width: box.width, height: box.height, rotation: node.rotation }
  })
  const bounds = boundsOf(boxes)
  if (!bounds) return null
  const shape = (bounds.bottom - bounds.top + 80) / (bounds.right - bounds.left + 80)
  const natural = width * Math.min(2, Math.max(0.4, shape))
  const most = room ? (width * room.height) / room.width : Number.POSITIVE_INFINITY
  // In print a pixel becomes so many points: on its page a picture is as wide as that, or as high.
  const { width: wide, height: high } = room ?? page
  const wordSize = smallestPrint / 10 / Math.min(wide / width, high / Math.min(natural, most))
  const listSize = isListed ? 0 : patchListHeight(patch, wordSize)
  const plan = Math.round(Math.min(natural, Math.max(most - listSize, width / 4)))
  const height = Math.round(plan + listSize)
  canvas.width = width * pixelRatio
  canvas.height = height * pixelRatio
  const context = canvas.getContext('2d')
  if (!context) return null
  const frame: PlanFrame = {
    ...content,
    tags: listedTags(content),
    images,
    width,
    height: plan,
    palette: paperPalette,
    wordSize,
    view: fitView(boxes, { width, height: plan }, 5, 30 * wordSize),
    selected: new Set(),
    poses: new Map(),
  }
  frame.tagPlaces = placeTags(frame)
  await throughSteps(drawPlan(context, frame, pixelRatio))
  context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0)
  drawRuler(context, frame)
  context.translate(0, plan)
  if (!isListed) drawPatchList(context, patch, frame)
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.9))
  return image && { image, width: canvas.width, height: canvas.height }
}

/** A scale bar in the lower right corner: paper knows no zoom. */
function drawRuler(
  context: CanvasRenderingContext2D,
  { view, ppm, width, height, palette, wordSize = 1 }: PlanFrame,
) {
  const { metres } = rulerOf(view.scale / wordSize, ppm)
  const pixels = metres * ppm * view.scale
  const right = width - 16
  const bottom = height - 12
  context.strokeStyle = palette.color('text-primary')
  context.fillStyle = palette.color('text-primary')
  context.lineWidth = 1
  context.setLineDash([])
  context.beginPath()
  context.moveTo(right - pixels, bottom - 6)
  context.lineTo(right - pixels, bottom)
  context.lineTo(right, bottom)
  context.lineTo(right, bottom - 6)
  context.stroke()
  context.font = `600 ${12 * wordSize}px ${palette.font}`
  context.textAlign = 'right'
  context.textBaseline = 'alphabetic'
  const text = formatDistance(metres * ppm, ppm, document.documentElement.lang, metres < 1 ? 2 : 0)
  context.fillText(text, right, bottom - 10)
}

export async function exportFloorPlanImage(
  picture: PlanPicture,
  fileName: string,
  type: 'image/png' | 'image/jpeg' | 'image/svg+xml',
): Promise<void> {
  const drawn = await renderFloorPlanImage(picture, type === 'image/jpeg' ? type : 'image/png')
  if (!drawn) throw new Error('nothing to draw')
  if (type !== 'image/svg+xml') {
    await saveFile(drawn.image, `${fileName}.${type === 'image/jpeg' ? 'jpg' : 'png'}`)
    return
  }
  const size = `width="${drawn.width}" height="${drawn.height}"`
  const svg = `<?xml version="1.0" encoding="UTF-8"?>
<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" ${size} viewBox="0 0 ${drawn.width} ${drawn.height}"><image xlink:href="${await readBlobAsDataUrl(drawn.image)}" ${size}/></svg>`
  await saveFile(new Blob([svg], { type: 'image/svg+xml;charset=utf-8' }), `${fileName}.svg`)
}
