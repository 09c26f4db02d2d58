/*
 * Renders a plan off screen and saves it as PNG, JPEG or SVG. The renderer measures the nodes,
 * derives a canvas height from their bounds and fits the view to them, so the result doesn't
 * depend on the current pan or zoom. The export builds on that renderer and only then chooses how
 * the blob is wrapped and named.
 */
import { boundsOf, fitView } from '@/data/preproduction/moodboard'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import { dataUrlOf } from '@/shared/utils/io/dataUrlOf'
import { saveFile } from '@/shared/utils/io/saveFile'
import { drawingOf, drawPlan } from './drawPlan'
import { paperPalette } from './planPalette'
import type { StageContent } from './usePlanStage'

const width = 1600
const pixelRatio = 2

/** The whole plan as a picture on white, wherever the screen looks at the moment. */
export async function renderFloorPlanImage(
  content: StageContent,
  type: 'image/png' | 'image/jpeg' = 'image/png',
  size = { width, height: 0 },
): Promise<{ image: Blob; width: number; height: number } | null> {
  const { nodes, ppm } = content
  const boxes = nodes.map((node) => {
    const box = drawingOf(node, content.isPlot, ppm)
    // A node's x and y are its middle, while the bounds need the top left corner: x 100 with a
    // width of 40 starts at 80.
    return {
      ...node,
      x: node.x - box.width / 2,
      y: node.y - box.height / 2,
      width: box.width,
      height: box.height,
    }
  })
  const bounds = boundsOf(boxes)
  if (!bounds) return null
  // The added 80 also keeps the division from failing when the bounds have no width.
  const shape = (bounds.bottom - bounds.top + 80) / (bounds.right - bounds.left + 80)
  // Bounds of 920 by 420 give 500 / 1000 = 0.5, so a width of 1600 gets a height of 800. The
  // limits keep that width between 640 and 3200 high, unless the caller sets a height.
  const height = size.height || Math.round(size.width * Math.min(2, Math.max(0.4, shape)))
  const canvas = document.createElement('canvas')
  canvas.width = size.width * pixelRatio
  canvas.height = height * pixelRatio
  const context = canvas.getContext('2d')
  if (!context) return null
  const view = fitView(boxes, { width: size.width, height }, 3)
  drawPlan(
    context,
    {
      ...content,
      ...{ view, width: size.width, height, palette: paperPalette, selected: new Set<string>() },
      ...{ poses: new Map(), guides: [], draft: null },
    },
    pixelRatio,
  )
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.9))
  // These are canvas pixels, twice the size that was asked for.
  return image && { image, width: canvas.width, height: canvas.height }
}

export async function exportFloorPlanImage(
  content: StageContent,
  name: string,
  type: 'image/png' | 'image/jpeg' | 'image/svg+xml',
): Promise<void> {
  const drawn = await renderFloorPlanImage(content, type === 'image/jpeg' ? type : 'image/png')
  if (!drawn) throw new Error('nothing to draw')
  const file = exportedFileName('{projectName}', { name })
  if (type !== 'image/svg+xml') {
    await saveFile(drawn.image, `${file}.${type === 'image/jpeg' ? 'jpg' : 'png'}`)
    return
  }
  const size = `width="${drawn.width}" height="${drawn.height}"`
  // The SVG holds the rendered PNG as a data URL, so it needs no second file but has no vector
  // shapes.
  const svg = `<?xml version="1.0" encoding="UTF-8"?>
<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" ${size} viewBox="0 0 ${drawn.width} ${drawn.height}"><image xlink:href="${await dataUrlOf(drawn.image)}" ${size}/></svg>`
  await saveFile(new Blob([svg], { type: 'image/svg+xml;charset=utf-8' }), `${file}.svg`)
}
