import { type Matrix, multiply, transform } from './matrix'
import type { Pdfium, Size } from './openPdfium'
import type { Letter, SvgReader } from './svgParts'

/** Pixels for a point: enough to tell figures of small print from each other. */
const sharpness = 3
/** The most pixels of a page: a large plan has fewer for a point. */
const mostPixels = 20_000_000
/** Shares of a letter's density: what is surely drawn, and what may be its edge. */
const dense = 0.5
const faint = 0.1
/** Pixels by which a letter and its outline may differ. */
const mostStray = 2
const filledInside = 2

/** An outline in the engine's own form, which draws it as it draws the page. */
function makeOutline({ engine }: Pdfium, path: string, matrix: Matrix, opacity: number): number {
  const outline = engine.FPDFPageObj_CreateNewPath(0, 0)
  for (const [, kind, numbers = ''] of path.matchAll(/([MLCZ])([^MLCZ]*)/g)) {
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = numbers.split(' ').map(Number)
    if (kind === 'M') engine.FPDFPath_MoveTo(outline, a, b)
    else if (kind === 'L') engine.FPDFPath_LineTo(outline, a, b)
    else if (kind === 'C') engine.FPDFPath_BezierTo(outline, a, b, c, d, e, f)
    else engine.FPDFPath_Close(outline)
  }
  engine.FPDFPath_SetDrawMode(outline, filledInside, false)
  engine.FPDFPageObj_SetFillColor(outline, 0, 0, 0, Math.round(opacity * 255))
  engine.FPDFPageObj_Transform(outline, ...matrix)
  return outline
}

/** How dense each pixel is. */
interface Density extends Size {
  data: Uint8Array
}

function drawDensity(pdfium: Pdfium, page: number, scale: number): Density {
  const read = ({ width, height, data }: Size & { data: Uint8ClampedArray }): Density => {
    const density = new Uint8Array(width * height)
    for (let index = 0; index < density.length; index++) density[index] = data[index * 4 + 3] ?? 0
    return { width, height, data: density }
  }
  return pdfium.withPixels(page, scale, read, { isClear: true })
}

/** Pixels of one drawing that the other one lacks, also beside them: letters are set to whole pixels, outlines aren't. */
function countMissing(one: Density, other: Density, box: readonly number[], opacity: number): number {
  const { width, height, data } = one
  const [left = 0, top = 0, right = 0, bottom = 0] = box
  const isNear = (x: number, y: number) => {
    for (let row = Math.max(0, y - 1); row <= Math.min(height - 1, y + 1); row++) {
      for (let column = Math.max(0, x - 1); column <= Math.min(width - 1, x + 1); column++) {
        if ((other.data[row * width + column] ?? 0) > faint * opacity * 255) return true
      }
    }
    return false
  }
  let missing = 0
  for (let y = Math.max(0, top); y < Math.min(height, bottom); y++) {
    for (let x = Math.max(0, left); x < Math.min(width, right); x++) {
      if ((data[y * width + x] ?? 0) > dense * opacity * 255 && !isNear(x, y)) missing++
    }
  }
  return missing
}

/**
 * Letters of each text that look otherwise than the outlines which their font has for their signs: a joined letter stands
 * for two of them, at one place, and some signs have several shapes.
 */
export function findMisdrawn(
  pdfium: Pdfium,
  page: number,
  reader: SvgReader,
  letters: ReadonlyMap<number, readonly Letter[]>,
): ReadonlyMap<number, ReadonlySet<Letter>> {
  const { engine } = pdfium
  const outlines: number[] = []
  const opacities = new Map<number, number>()
  for (const [object, signs] of letters) {
    const { fill } = reader.readColors(object)
    if (engine.FPDFTextObj_GetTextRenderMode(object) !== 0 || !fill?.opacity) continue
    opacities.set(object, fill.opacity)
    for (const { font, sign, matrix } of signs) {
      const path = reader.readGlyph(font, sign)
      if (path) outlines.push(makeOutline(pdfium, path, matrix, fill.opacity))
    }
  }
  if (!opacities.size) return new Map()
  const setActive = (isActive: boolean) => {
    for (const object of opacities.keys()) engine.FPDFPageObj_SetIsActive(object, isActive)
  }
  const size = pdfium.sizeOf(page)
  const wanted = Math.min(sharpness, Math.sqrt(mostPixels / (size.width * size.height)))
  setActive(true)
  const shown = drawDensity(pdfium, page, wanted)
  setActive(false)
  for (const outline of outlines) engine.FPDFPage_InsertObject(page, outline)
  const outlined = drawDensity(pdfium, page, wanted)
  for (const outline of outlines) {
    engine.FPDFPage_RemoveObject(page, outline)
    engine.FPDFPageObj_Destroy(outline)
  }

  const scale = shown.width / size.width
  const toPixels = multiply(reader.readPageMatrix(), [scale, 0, 0, scale, 0, 0])
  const misdrawn = new Map<number, ReadonlySet<Letter>>()
  for (const [object, opacity] of opacities) {
    const signs = letters.get(object) ?? []
    const wrong = signs.filter(({ box }) => {
      const [left, bottom, right, top] = box
      const [x1, y1] = transform(toPixels, left, bottom)
      const [x2, y2] = transform(toPixels, right, top)
      const pixels = [Math.min(x1, x2), Math.min(y1, y2), Math.max(x1, x2), Math.max(y1, y2)].map(Math.round)
      const missing =
        countMissing(shown, outlined, pixels, opacity) + countMissing(outlined, shown, pixels, opacity)
      return missing > mostStray
    })
    if (wrong.length) misdrawn.set(object, new Set(wrong))
  }
  return misdrawn
}
