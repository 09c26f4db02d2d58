import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { findMisdrawn } from './findMisdrawn'
import { type Matrix, multiply, transform, unmoved } from './matrix'
import type { Pdfium } from './openPdfium'
import { objectKinds, pageObjects } from './pageObjects'
import { type FoundImage, packImage, readImage } from './readImage'
import { type Colors, cutOut, type Letter, openSvgReader, type Piece } from './svgParts'

const round = (value: number) => Math.round(value * 1000) / 1000
const matrixOf = (matrix: Matrix) =>
  `transform="matrix(${matrix.map((part) => +part.toPrecision(6)).join(' ')})"`
/** Pixels for a point, where a part can't be drawn with lines. */
const sharpness = 3

const fillOf = ({ fill }: Colors, rule = '') =>
  fill
    ? `fill="${fill.color}"${fill.opacity < 1 ? ` fill-opacity="${round(fill.opacity)}"` : ''}${rule}`
    : 'fill="none"'

/** Letters are set to whole ones, so they may reach this far out of their box. */
const halfPixel = 0.5
/** Where more of a text's letters are to be cut out, it becomes one picture. */
const mostCutOut = 1 / 4

async function addressOf(image: FoundImage): Promise<string> {
  const { ending, bytes } = await packImage(image)
  const type = ending === 'jpg' ? 'image/jpeg' : 'image/png'
  return readBlobAsDataUrl(new Blob([bytes as Uint8Array<ArrayBuffer>], { type }))
}

async function placePiece({ x, y, pixels }: Piece): Promise<string> {
  const [left, top, width, height] = [x, y, pixels.width, pixels.height].map((length) =>
    round(length / sharpness),
  )
  return `<image x="${left}" y="${top}" width="${width}" height="${height}" href="${await addressOf({ pixels })}"/>`
}

/**
 * A page as shapes. What SVG can't say in the same way, such as patterns and the letters of drawn fonts, becomes a
 * picture at its place. Pages count from 0.
 */
export async function pageToSvg(pdfium: Pdfium, index: number): Promise<string> {
  const { engine, document } = pdfium
  const ownCount = pdfium.withPage(index, (page) => {
    const count = engine.FPDFPage_CountObjects(page)
    engine.FPDFPage_Flatten(page, 0) // Notes and fields follow the page's own objects, once it is opened again.
    return count
  })
  const page = engine.FPDF_LoadPage(document, index)
  const reader = openSvgReader(pdfium, page)
  const { width, height } = pdfium.sizeOf(page)
  const toScreen = reader.readPageMatrix()
  const letters = reader.readLetters()
  const glyphs = new Map<string, string>()
  const clips = new Map<string, string>()
  const parts: string[] = []
  /** Objects that follow each other and share one picture. */
  let pictured: number[] = []
  /** Letters may cut out what follows them; only the engine knows how long. */
  let hasLetterClip = false

  // All objects are switched off: only what is being looked at is drawn.
  const all = [...pageObjects(pdfium, page)]
  for (const object of all) engine.FPDFPageObj_SetIsActive(object, false)
  const misdrawn = findMisdrawn(pdfium, page, reader, letters)
  const misdrawnTexts = misdrawn.size ? reader.drawOnly([...misdrawn.keys()], sharpness) : null

  const drawPictured = async () => {
    if (!pictured.length) return
    const picture = reader.drawOnly(pictured, sharpness)
    pictured = []
    if (picture) parts.push(await placePiece(picture))
  }

  /** Letters that outlines can't say, cut out of a picture of such texts. */
  const drawMisdrawn = async (object: number) => {
    const wrong = misdrawn.get(object)
    if (!wrong || !misdrawnTexts) return
    const boxes = new Map([...wrong].map(({ box }) => [box.join(' '), box]))
    for (const [left, bottom, right, top] of boxes.values()) {
      const [x1, y1] = transform(toScreen, left, bottom)
      const [x2, y2] = transform(toScreen, right, top)
      const upper = [Math.min(x1, x2), Math.min(y1, y2)].map((edge) => edge * sharpness - halfPixel)
      const lower = [Math.max(x1, x2), Math.max(y1, y2)].map((edge) => edge * sharpness + halfPixel)
      const piece = cutOut(misdrawnTexts, [...upper, ...lower])
      if (piece) parts.push(await placePiece(piece))
    }
  }

  const textOf = (object: number): string | null => {
    const mode = engine.FPDFTextObj_GetTextRenderMode(object)
    if (mode === 3) return '' // Recognized text behind a scan.
    if (mode > 3) hasLetterClip = true
    const colors = reader.readColors(object)
    const signs = letters.get(object) ?? []
    const wrong: ReadonlySet<Letter> | undefined = misdrawn.get(object)
    const isMostlyWrong = wrong && wrong.size > signs.length * mostCutOut
    if (hasLetterClip || isMostlyWrong || reader.hasPattern(object, colors)) return null
    const drawn: string[] = []
    for (const letter of signs) {
      if (wrong?.has(letter)) continue
      const { font, sign, matrix } = letter
      const key = `${font} ${sign}`
      let id = glyphs.get(key)
      if (id === undefined) {
        const path = reader.readGlyph(font, sign)
        if (path === null) return null
        id = path && `g${glyphs.size}`
        glyphs.set(key, id)
        if (id) parts.push(`<defs><path id="${id}" d="${path}"/></defs>`)
      }
      if (id) drawn.push(`<use href="#${id}" ${matrixOf(multiply(matrix, toScreen))}/>`)
    }
    // The engine names no letters of a text that it takes for a shadow, a blank or a part of the one before.
    if (!drawn.length) return reader.drawOnly([object], 1) ? null : ''
    const isOutlined = (mode === 1 || mode === 2) && colors.stroke
    const outline = isOutlined
      ? ` stroke="${isOutlined.color}" stroke-width="${round(isOutlined.width)}" vector-effect="non-scaling-stroke"`
      : ''
    return `<g ${mode === 1 ? 'fill="none"' : fillOf(colors)}${outline}>${drawn.join('')}</g>`
  }

  const pathOf = (object: number, parent: Matrix): string | null => {
    const { isFilled, isEvenOdd, isStroked } = reader.readDrawMode(object)
    const colors = reader.readColors(object)
    if (isFilled) {
      const fillMode = isEvenOdd ? 1 : 2
      engine.FPDFPath_SetDrawMode(object, fillMode, false) // The outline has a colour of its own.
      const hasPattern = reader.hasPattern(object, colors)
      engine.FPDFPath_SetDrawMode(object, fillMode, isStroked)
      if (hasPattern) return null
    }
    const d = reader.readPath(object)
    const rule = isEvenOdd ? ' fill-rule="evenodd"' : ''
    const fill = isFilled ? fillOf(colors, rule) : 'fill="none"'
    const matrix = multiply(multiply(reader.readMatrix(object), parent), toScreen)
    return `<path d="${d}" ${fill}${isStroked ? reader.readStroke(object, colors) : ''} ${matrixOf(matrix)}/>`
  }

  const imageOf = async (object: number, parent: Matrix): Promise<string> => {
    const image = readImage(pdfium, page, object)
    if (!image) return ''
    // A PDF draws pictures upwards into a square of size 1.
    const upright: Matrix = [1, 0, 0, -1, 0, 1]
    const matrix = multiply(upright, multiply(multiply(reader.readMatrix(object), parent), toScreen))
    return `<image width="1" height="1" preserveAspectRatio="none" ${matrixOf(matrix)} href="${await addressOf(image)}"/>`
  }

  const clip = (object: number, parent: Matrix, content: string): string => {
    let clipped = content
    for (const d of reader.readClips(object)) {
      const matrix = matrixOf(multiply(parent, toScreen))
      const key = `${d} ${matrix}`
      const id = clips.get(key) ?? `c${clips.size}`
      if (!clips.has(key)) {
        clips.set(key, id)
        parts.push(`<clipPath id="${id}"><path d="${d}" ${matrix}/></clipPath>`)
      }
      clipped = `<g clip-path="url(#${id})">${clipped}</g>`
    }
    return clipped
  }

  const draw = async (object: number, parent: Matrix): Promise<void> => {
    const kind = engine.FPDFPageObj_GetType(object)
    if (kind === objectKinds.form) {
      const inner = multiply(reader.readMatrix(object), parent)
      for (let index = 0; index < engine.FPDFFormObj_CountObjects(object); index++)
        await draw(engine.FPDFFormObj_GetObject(object, index), inner)
      return
    }
    const content = hasLetterClip
      ? null
      : kind === objectKinds.text
        ? textOf(object)
        : kind === objectKinds.path
          ? pathOf(object, parent)
          : kind === objectKinds.image
            ? await imageOf(object, parent)
            : null
    if (content === null) pictured.push(object)
    else if (content) {
      await drawPictured()
      parts.push(clip(object, parent, content))
      await drawMisdrawn(object)
    }
  }
  const count = engine.FPDFPage_CountObjects(page)
  for (let place = 0; place < count; place++) {
    // A marker lies over the words that it marks.
    if (place === ownCount) {
      await drawPictured()
      parts.push('<g style="mix-blend-mode:multiply">')
    }
    await draw(engine.FPDFPage_GetObject(page, place), unmoved)
  }
  await drawPictured()
  if (count > ownCount) parts.push('</g>')
  reader.close()
  engine.FPDF_ClosePage(page)
  const w = round(width)
  const h = round(height)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}pt" height="${h}pt" viewBox="0 0 ${w} ${h}"><path fill="#fff" d="M0 0H${w}V${h}H0Z"/>${parts.join('\n')}</svg>`
}
