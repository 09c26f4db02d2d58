/*
 * Gathers rules, drawings and pictures from a page's objects, then its letters from the engine's
 * text page, all moved by one matrix to points from the upper left corner. Paths are sorted by
 * their shape, and forms are entered with their matrices multiplied on the way down. Letters come
 * one by one, while font, colour and direction are read again only when the text object changes.
 * Letters on slanted or upright lines are turned level and grouped by direction.
 */
import { readSymbols } from '../convert/symbolFonts'
import { type Matrix, multiply } from '../pdfium/matrix'
import type { Pdfium } from '../pdfium/openPdfium'
import { objectKinds } from '../pdfium/pageObjects'
import { openSvgReader } from '../pdfium/svgParts'
import { type Box, holds, type Letter, type Look, type PageFacts, type Rule } from './letters'
import { officeFont } from './officeFont'
import { readLinks } from './readLinks'

const apply = ([a, b, c, d, e, f]: Matrix, x: number, y: number) =>
  [a * x + c * y + e, b * x + d * y + f] as const

/** Thicker ones are areas. */
const thickestRule = 2.5
/**
 * Forms within forms are followed this far; those nested deeper are left out, which also bounds
 * the recursion.
 */
const deepest = 12
/** Letters that some fonts have as one: people search for the single ones. */
const joinedLetters = /[\uFB00-\uFB06]/
const isItalic = 64
/** Where fonts of symbols keep their signs. */
const isPrivateSign = /[\uF000-\uF0FF]/

export function boxOf([a, b, c, d, e, f]: Matrix, { left, top, right, bottom }: Box): Box {
  // The corners' shares across and down, which no turn of the page mixes up.
  const x1 = a * left
  // With d = -1 and f = 800, a box from 700 down to 680 gives the shares -700 and -680, and so a
  // top of 100 and a bottom of 120. Least and most are taken for each share, so the sides come out
  // in order however the page is flipped.
  const x2 = a * right
  const x3 = c * top
  const x4 = c * bottom
  const y1 = b * left
  const y2 = b * right
  const y3 = d * top
  const y4 = d * bottom
  return {
    left: Math.min(x1, x2) + Math.min(x3, x4) + e,
    top: Math.min(y1, y2) + Math.min(y3, y4) + f,
    right: Math.max(x1, x2) + Math.max(x3, x4) + e,
    bottom: Math.max(y1, y2) + Math.max(y3, y4) + f,
  }
}

/** All that a page shows, as people see it: turned and cropped. */
export function readPage(pdfium: Pdfium, page: number): PageFacts {
  const { engine, heap, withRoom } = pdfium
  const reader = openSvgReader(pdfium, page)
  const toScreen = reader.readPageMatrix()
  const facts: PageFacts = {
    ...pdfium.sizeOf(page),
    letters: [],
    turned: [],
    rules: [],
    pictures: [],
    drawings: [],
  }

  const readPath = (object: number, matrix: Matrix) => {
    const { isFilled, isStroked } = reader.readDrawMode(object)
    const points: (readonly [number, number])[] = []
    const lines: Rule[] = []
    let hasCurve = false
    let start = 0
    const addLine = (from: readonly [number, number], to: readonly [number, number]) => {
      const box = {
        left: Math.min(from[0], to[0]),
        top: Math.min(from[1], to[1]),
        right: Math.max(from[0], to[0]),
        bottom: Math.max(from[1], to[1]),
      }
      const width = box.right - box.left
      const height = box.bottom - box.top
      // Slanted lines and very short ones are dropped. From (10, 20) to (10.4, 60) is upright: 0.4
      // wide and 40 high.
      if (width < 1 && height > 3) lines.push({ ...box, isUpright: true })
      else if (height < 1 && width > 3) lines.push({ ...box, isUpright: false })
    }
    withRoom(8, (room) => {
      for (let index = 0; index < engine.FPDFPath_CountSegments(object); index++) {
        const segment = engine.FPDFPath_GetPathSegment(object, index)
        engine.FPDFPathSegment_GetPoint(segment, room, room + 4)
        const point = apply(matrix, heap().getFloat32(room, true), heap().getFloat32(room + 4, true))
        const kind = engine.FPDFPathSegment_GetType(segment)
        const last = points.at(-1)
        if (kind === 1) hasCurve = true
        // Taken before the point is pushed, so it is the index of this very point. Closing a part
        // of the path draws back to it, not to the path's first point.
        if (kind === 2) start = points.length
        else if (kind === 0 && last) addLine(last, point)
        points.push(point)
        const first = points[start]
        if (engine.FPDFPathSegment_GetClose(segment) && first) addLine(point, first)
      }
    })
    const xs = points.map(([x]) => x)
    const ys = points.map(([, y]) => y)
    // Reduced rather than spread into Math.min, which can fail on very long lists. A path without
    // points gets an endless negative width and height, and so becomes no rule below.
    const least = (list: readonly number[]) => list.reduce((a, b) => Math.min(a, b), Number.POSITIVE_INFINITY)
    const most = (list: readonly number[]) => list.reduce((a, b) => Math.max(a, b), Number.NEGATIVE_INFINITY)
    const box = { left: least(xs), top: least(ys), right: most(xs), bottom: most(ys) }
    const width = box.right - box.left
    const height = box.bottom - box.top
    // The order matters: one curve makes the whole path a drawing, even if it is stroked. Stroked
    // paths give their single lines. Of the merely filled ones, a bar of 200 by 0.5 is a rule, and
    // an area of 200 by 20 is left out.
    if (hasCurve) facts.drawings.push(box)
    else if (isStroked) facts.rules.push(...lines)
    else if (isFilled && Math.min(width, height) <= thickestRule && Math.max(width, height) > 3)
      facts.rules.push({ ...box, isUpright: height > width })
  }

  const visit = (object: number, parent: Matrix, depth: number) => {
    const kind = engine.FPDFPageObj_GetType(object)
    // Worked out only for the kinds that need a place.
    const matrix = () => multiply(reader.readMatrix(object), parent)
    if (kind === objectKinds.path) readPath(object, matrix())
    else if (kind === objectKinds.image) {
      const place = matrix()
      // An image fills the square from 0 to 1. On the screen y runs downwards, so an upright one
      // has a negative fourth number. Turned, mirrored or skewed images get no object.
      const isUpright = place[0] > 0 && place[3] < 0 && Math.abs(place[1]) + Math.abs(place[2]) < 0.1
      const box = boxOf(place, { left: 0, top: 0, right: 1, bottom: 1 })
      facts.pictures.push({ object: isUpright ? object : null, ...box })
    } else if (kind === objectKinds.form && depth < deepest) {
      const inner = matrix()
      for (let index = 0; index < engine.FPDFFormObj_CountObjects(object); index++)
        visit(engine.FPDFFormObj_GetObject(object, index), inner, depth + 1)
    }
  }
  for (let index = 0; index < engine.FPDFPage_CountObjects(page); index++)
    visit(engine.FPDFPage_GetObject(page, index), toScreen, 0)

  // Moved to the same measure as the letters, whose middles are looked for in these boxes.
  const links = readLinks(pdfium, page).map(({ box, address }) => ({ box: boxOf(toScreen, box), address }))
  const turned = new Map<string, Letter[]>()
  const textPage = engine.FPDFText_LoadPage(page)
  withRoom(64, (room) => {
    const float = (place: number) => heap().getFloat32(room + place * 4, true)
    const readName = (font: number) => {
      const size = engine.FPDFFont_GetBaseFontName(font, 0, 0)
      return withRoom(size + 1, (name) => {
        engine.FPDFFont_GetBaseFontName(font, name, size)
        return new TextDecoder().decode(new Uint8Array(heap().buffer, name, Math.max(0, size - 1)))
      })
    }
    const names = new Map<number, string>()
    // What was read from the latest text object. Its letters share one `look`, so comparing looks
    // by identity mostly succeeds later. The size of 0 makes letters without an object before the
    // first one drop out.
    let last = {
      object: 0,
      font: '',
      look: { size: 0, font: '', bold: false, italics: false } as Look,
      x: 1,
      y: 0,
    }
    const readObject = (object: number, index: number) => {
      engine.FPDFText_GetMatrix(textPage, index, room)
      const a = float(0)
      const b = float(1)
      const c = float(2)
      const d = float(3)
      // The direction of writing on the screen: the text's matrix and the page's, without their
      // shifts.
      const across = [a * toScreen[0] + b * toScreen[2], a * toScreen[1] + b * toScreen[3]] as const
      const length = Math.hypot(...across) || 1
      // Overwrites the first number in the room, so the matrix must have been read before.
      engine.FPDFTextObj_GetFontSize(object, room)
      const font = engine.FPDFTextObj_GetFont(object)
      // Fonts that are embedded in part have a tag before the name: "ABCDEF+Arial" becomes
      // "Arial".
      const name = names.get(font) ?? readName(font).replace(/^[A-Z]{6}\+/, '')
      names.set(font, name)
      // Mode 3 is invisible text, as laid over scans: its colour means nothing.
      const color =
        engine.FPDFTextObj_GetTextRenderMode(object) === 3 ? undefined : reader.readColors(object).fill?.color
      // The size is scaled by the matrix's height and rounded to half points: 12 × 0.99 = 11.88
      // becomes 12.
      const look: Look = {
        size: Math.round(float(0) * Math.hypot(c, d) * 2) / 2,
        font: officeFont(name, engine.FPDFFont_GetFlags(font)),
        bold: /bold|black|heavy|semibold|demi/i.test(name) || engine.FPDFFont_GetWeight(font) >= 600,
        italics: /italic|oblique/i.test(name) || (engine.FPDFFont_GetFlags(font) & isItalic) !== 0,
        ...(color && color !== '#000000' && { color }),
      }
      last = { object, font: name, look, x: across[0] / length, y: across[1] / length }
    }
    let before: { letter: Letter; object: number; x: number; y: number } | undefined
    for (let index = 0; index < engine.FPDFText_CountChars(textPage); index++) {
      const sign = engine.FPDFText_GetUnicode(textPage, index)
      // The engine writes 2 for a hyphen at a line's end, and adds blanks of its own.
      const text =
        sign === 2
          ? '-'
          : sign > 31 && sign < 0x11_0000 && sign !== 0xfffe && sign !== 0xffff
            ? String.fromCodePoint(sign)
            : ''
      if (!text || engine.FPDFText_IsGenerated(textPage, index) === 1) continue
      const object = engine.FPDFText_GetTextObject(textPage, index)
      if (object !== last.object) readObject(object, index)
      if (!last.look.size || !engine.FPDFText_GetLooseCharBox(textPage, index, room)) continue
      // Both answers stand side by side, so that the memory is looked up once for a letter.
      engine.FPDFText_GetCharOrigin(textPage, index, room + 16, room + 24)
      const view = heap()
      const side = (place: number) => view.getFloat32(room + place * 4, true)
      const box = boxOf(toScreen, { left: side(0), top: side(1), right: side(2), bottom: side(3) })
      // Letters that are partly on the page stay.
      const isCutOff = box.right <= 0 || box.left >= facts.width || box.bottom <= 0 || box.top >= facts.height
      if (isCutOff) continue
      const [x, y] = apply(toScreen, view.getFloat64(room + 16, true), view.getFloat64(room + 24, true))
      // A sign that shows several letters, "ff", gives each by itself, at the same place.
      if (before?.object === object && before.x === x && before.y === y) {
        // The earlier letter has been handed on already; as the same object, it still takes the
        // text.
        before.letter.text += text
        continue
      }
      const link = links.length ? links.find((entry) => holds(entry.box, box))?.address : undefined
      const letter: Letter = {
        ...box,
        text: joinedLetters.test(text)
          ? text.normalize('NFKC')
          : isPrivateSign.test(text)
            ? readSymbols(text, last.font)
            : text,
        base: y,
        look: link ? { ...last.look, link } : last.look,
        run: object,
      }
      before = { letter, object, x, y }
      // Up to about 14 degrees off level counts as level.
      if (last.x > 0.97) {
        facts.letters.push(letter)
        continue
      }
      // Turns the direction of writing to (1, 0). For text that runs upwards, (0, -1), the point
      // (100, 700) becomes (-700, 100) and the next letter at (100, 690) becomes (-690, 100):
      // further right on the same base. Places may thus be negative.
      const turn: Matrix = [last.x, -last.y, last.y, last.x, 0, 0]
      // Rounded to tenths, so that tiny differences in direction don't part a text.
      const key = `${last.x.toFixed(1)} ${last.y.toFixed(1)}`
      const others = turned.get(key) ?? []
      // Box and base are replaced in the letter itself. `before` keeps x and y of the page, so the
      // comparison above still works for turned text.
      others.push(Object.assign(letter, boxOf(turn, box), { base: apply(turn, x, y)[1] }))
      turned.set(key, others)
    }
  })
  engine.FPDFText_ClosePage(textPage)
  reader.close()
  facts.turned = [...turned.values()]
  return facts
}
