/*
 * Reads colours, matrices, paths, letters and clips from the engine's page objects and writes them
 * as SVG values. Numbers pass through room in the engine's heap, and small helpers turn them into
 * plain values with defaults for failed reads. Where the facts don't suffice, `drawOnly` draws
 * chosen objects and trims the result to a `Piece`. The reader holds a text page until `close` is
 * called, which has to come before the page itself is closed.
 */
import type { Matrix } from './matrix'
import type { Pdfium, Pixels } from './openPdfium'

interface Color {
  color: string
  opacity: number
}

export interface Colors {
  fill: Color | null
  stroke: (Color & { width: number }) | null
}

export interface Letter {
  font: number
  /** The letter's number in Unicode. */
  sign: number
  /** Leads from the glyph's thousandths to the page. */
  matrix: Matrix
  /** The letter's edges: left, bottom, right and top. */
  box: readonly [left: number, bottom: number, right: number, top: number]
}

/** Glyphs come in parts of their font's size: in thousandths they need no decimals. */
const glyphSize = 1000
const segmentKinds = { line: 0, curve: 1, move: 2 } as const
const caps = ['butt', 'round', 'square']
const joins = ['miter', 'round', 'bevel']
/** What the engine answers for patterns, which may as well be a plain white or grey. */
const doubtful = /^#(ffffff|bfbfbf)$/

const round = (value: number) => Math.round(value * 100) / 100

export type SvgReader = ReturnType<typeof openSvgReader>

/** Reads the facts of which `pageToSvg` makes shapes. */
export function openSvgReader(pdfium: Pdfium, page: number) {
  const { engine, heap, withRoom } = pdfium
  const textPage = engine.FPDFText_LoadPage(page)
  // Reads 32-bit floats that the engine writes to one address. A failed read answers null, so that
  // the callers can choose their own default.
  const readFloats = (count: number, read: (address: number) => unknown) =>
    withRoom(count * 4, (room) => {
      if (!read(room)) return null
      return Array.from({ length: count }, (_, index) => heap().getFloat32(room + index * 4, true))
    })

  const readMatrix = (object: number): Matrix =>
    (readFloats(6, (room) => engine.FPDFPageObj_GetMatrix(object, room)) as Matrix | null) ?? [
      1, 0, 0, 1, 0, 0,
    ]

  /** Lines and curves; `segments` answers them one by one. */
  const writePath = (count: number, segment: (index: number) => number, scale = 1): string => {
    let path = ''
    // A curve comes as three segments with one point each: two handles and the end. They wait here
    // until one "C" can be written, and `splice` empties the list for the next curve.
    const curve: string[] = []
    for (let index = 0; index < count; index++) {
      const found = segment(index)
      const kind = engine.FPDFPathSegment_GetType(found)
      const [x = 0, y = 0] =
        readFloats(2, (room) => engine.FPDFPathSegment_GetPoint(found, room, room + 4)) ?? []
      const point = `${round(x * scale)} ${round(y * scale)}`
      if (kind === segmentKinds.curve) {
        curve.push(point)
        if (curve.length === 3) path += `C${curve.splice(0).join(' ')}`
      } else path += (kind === segmentKinds.move ? 'M' : 'L') + point
      // Closing is a mark on a segment, not a segment of its own, so "Z" follows that segment's
      // point.
      if (engine.FPDFPathSegment_GetClose(found)) path += 'Z'
    }
    return path
  }

  const writeGlyph = (font: number, sign: number): string => {
    // The glyph is asked for at size 1 and scaled afterwards. A point at 0.5123 is written as
    // 512.3; without the scale, rounding to two decimals would leave 0.51.
    const glyph = engine.FPDFFont_GetGlyphPath(font, sign, 1)
    const count = glyph ? engine.FPDFGlyphPath_CountGlyphSegments(glyph) : 0
    return writePath(count, (index) => engine.FPDFGlyphPath_GetGlyphPathSegment(glyph, index), glyphSize)
  }
  /** What each font draws for signs that it lacks. */
  const missingGlyphs = new Map<number, string>()

  // The four parts are 32-bit numbers, 4 bytes apart, of which the lowest 8 bits count. Red 255,
  // green 128 and blue 0 become "#ff8000", and an alpha of 51 becomes an opacity of 0.2.
  const readColor = (read: (address: number) => boolean): Color | null =>
    withRoom(16, (room) => {
      if (!read(room)) return null
      const [red = 0, green = 0, blue = 0, alpha = 0] = [0, 4, 8, 12].map((place) =>
        heap().getUint32(room + place, true),
      )
      const hex = [red, green, blue].map((part) => (part & 255).toString(16).padStart(2, '0')).join('')
      return { color: `#${hex}`, opacity: (alpha & 255) / 255 }
    })

  const readColors = (object: number): Colors => {
    const stroke = readColor((at) => engine.FPDFPageObj_GetStrokeColor(object, at, at + 4, at + 8, at + 12))
    const [width = 1] = readFloats(1, (room) => engine.FPDFPageObj_GetStrokeWidth(object, room)) ?? []
    return {
      fill: readColor((at) => engine.FPDFPageObj_GetFillColor(object, at, at + 4, at + 8, at + 12)),
      stroke: stroke && { ...stroke, width },
    }
  }

  /** Some objects as the engine draws them, with nothing around; null where they don't show. */
  const drawOnly = (objects: readonly number[], scale: number): Piece | null => {
    // This relies on all other objects being switched off already, as `pageToSvg` does at its
    // start; otherwise they would show up too. The given ones are off again afterwards, so the
    // next call starts from the same state.
    for (const object of objects) engine.FPDFPageObj_SetIsActive(object, true)
    const pixels = pdfium.draw(page, scale, { isClear: true })
    for (const object of objects) engine.FPDFPageObj_SetIsActive(object, false)
    return trim(pixels)
  }

  return {
    readMatrix,
    readColors,
    drawOnly,
    close: () => engine.FPDFText_ClosePage(textPage),

    /** Leads from the page's own places, which count upwards, to those that people see. */
    readPageMatrix(): Matrix {
      const [left = 0, top = 0, right = 0, bottom = 0] =
        readFloats(4, (room) => engine.FPDF_GetPageBoundingBox(page, room)) ?? []
      // One matrix for each quarter turn, in the order of the engine's rotation numbers. Each
      // moves the corner that people see at the upper left to 0, 0 and lets y count downwards. For
      // one quarter turn that is the lower left corner: with left 10 and bottom 20, the point 10,
      // 20 becomes 20 - 20 = 0 and 10 - 10 = 0.
      const turned: readonly Matrix[] = [
        [1, 0, 0, -1, -left, top],
        [0, 1, 1, 0, -bottom, -left],
        [-1, 0, 0, 1, right, -bottom],
        [0, -1, -1, 0, top, right],
      ]
      return turned[engine.FPDFPage_GetRotation(page)] ?? [1, 0, 0, -1, -left, top]
    },

    /** The letters of each text object. */
    readLetters(): ReadonlyMap<number, readonly Letter[]> {
      const letters = new Map<number, Letter[]>()
      for (let index = 0; index < engine.FPDFText_CountChars(textPage); index++) {
        // Signs that the engine added itself, such as spaces between words, have no shape on the
        // page.
        if (engine.FPDFText_IsGenerated(textPage, index) === 1) continue
        const object = engine.FPDFText_GetTextObject(textPage, index)
        // Only the turn and stretch are taken from here; the place comes from the letter's origin
        // below.
        const [a = 1, b = 0, c = 0, d = 1] =
          readFloats(6, (room) => engine.FPDFText_GetMatrix(textPage, index, room)) ?? []
        const [x = 0, y = 0] = withRoom(16, (room) => {
          engine.FPDFText_GetCharOrigin(textPage, index, room, room + 8)
          return [heap().getFloat64(room, true), heap().getFloat64(room + 8, true)]
        })
        // The engine answers left, right, bottom, top, whereas `box` holds left, bottom, right,
        // top.
        const [left = 0, right = 0, bottom = 0, top = 0] = withRoom(32, (room) => {
          engine.FPDFText_GetCharBox(textPage, index, room, room + 8, room + 16, room + 24)
          return [0, 8, 16, 24].map((place) => heap().getFloat64(room + place, true))
        })
        const [fontSize = 1] = readFloats(1, (room) => engine.FPDFTextObj_GetFontSize(object, room)) ?? []
        // Glyph paths are in thousandths, so the font size is divided by the same number. At size
        // 12 the factor is 0.012, and a glyph 500 wide takes 6 points before the letter's matrix
        // is applied.
        const size = fontSize / glyphSize
        const letter: Letter = {
          font: engine.FPDFTextObj_GetFont(object),
          sign: engine.FPDFText_GetUnicode(textPage, index),
          matrix: [a * size, b * size, c * size, d * size, x, y],
          box: [left, bottom, right, top],
        }
        const others = letters.get(object)
        if (others) others.push(letter)
        else letters.set(object, [letter])
      }
      return letters
    },

    /**
     * The path of a glyph. Empty for blanks; null where the font has none, as for letters shaped by their neighbours.
     */
    readGlyph(font: number, sign: number): string | null {
      // An empty path is fine for white space only. For any other sign null tells the caller that
      // no outline can be had, and `pageToSvg` then draws the text as a picture.
      const path = writeGlyph(font, sign)
      if (!path) return /\s/.test(String.fromCodePoint(sign)) ? '' : null
      let missing = missingGlyphs.get(font)
      if (missing === undefined) {
        // U+FFFF is no character, so what the font draws for it is its sign for missing letters. A
        // glyph with the same path counts as missing. The path is kept for each font, as it is
        // compared with every visible glyph.
        missing = writeGlyph(font, 0xffff)
        missingGlyphs.set(font, missing)
      }
      return path === missing ? null : path
    },

    readPath: (object: number) =>
      writePath(engine.FPDFPath_CountSegments(object), (index) =>
        engine.FPDFPath_GetPathSegment(object, index),
      ),

    readClips(object: number): string[] {
      // Each clip path is returned by itself. `pageToSvg` nests a group for each one, so that only
      // what lies inside all of them shows.
      const clip = engine.FPDFPageObj_GetClipPath(object)
      const count = clip ? engine.FPDFClipPath_CountPaths(clip) : 0
      return Array.from({ length: Math.max(0, count) }, (_, path) =>
        writePath(engine.FPDFClipPath_CountPathSegments(clip, path), (index) =>
          engine.FPDFClipPath_GetPathSegment(clip, path, index),
        ),
      )
    },

    readDrawMode: (object: number) =>
      withRoom(8, (room) => {
        engine.FPDFPath_GetDrawMode(object, room, room + 4)
        // 0 means no fill, 1 the even-odd rule and 2 the winding rule.
        const fill = heap().getInt32(room, true)
        return { isFilled: fill > 0, isEvenOdd: fill === 1, isStroked: heap().getInt32(room + 4, true) !== 0 }
      }),

    readStroke(object: number, { stroke }: Colors): string {
      if (!stroke) return ''
      const count = engine.FPDFPageObj_GetDashCount(object)
      const dashes =
        count > 0 ? readFloats(count, (room) => engine.FPDFPageObj_GetDashArray(object, room, count)) : null
      // Facts that don't apply are false or undefined here and are filtered out before joining.
      // Dashes that are all zero are left out, which gives a solid line.
      const facts = [
        `stroke="${stroke.color}"`,
        // The thinnest line that there is.
        stroke.width > 0
          ? `stroke-width="${round(stroke.width)}"`
          : 'stroke-width="0.5" vector-effect="non-scaling-stroke"',
        stroke.opacity < 1 && `stroke-opacity="${round(stroke.opacity)}"`,
        dashes?.some(Boolean) && `stroke-dasharray="${dashes.map(round).join(' ')}"`,
        `stroke-linecap="${caps[engine.FPDFPageObj_GetLineCap(object)] ?? 'butt'}"`,
        `stroke-linejoin="${joins[engine.FPDFPageObj_GetLineJoin(object)] ?? 'miter'}"`,
      ]
      return ` ${facts.filter(Boolean).join(' ')}`
    },

    /** Whether an area is filled with more than the one colour that the engine names. */
    hasPattern(object: number, { fill }: Colors): boolean {
      // Any colour but the doubtful ones is believed, which saves drawing the object. A missing
      // fill has to be looked at.
      if (fill && !doubtful.test(fill.color)) return false
      // Thin grey lines would melt into just this grey.
      const drawn = drawOnly([object], fill?.color === '#bfbfbf' ? 1 : 0.25)
      if (!drawn) return false
      // Without a fill, -1 has all bits set, so each part is expected to be 255, as for white.
      const expected = fill ? Number.parseInt(fill.color.slice(1), 16) : -1
      const { data } = drawn.pixels
      for (let at = 0; at < data.length; at += 4) {
        // Faint pixels, mostly at soft edges, say little about the colour and are skipped. For the
        // others each part may be off by 16: where "#bfbfbf" is expected, which is 191, values
        // from 175 to 207 pass.
        if ((data[at + 3] ?? 0) < 40) continue
        const difference = [16, 8, 0].some(
          (shift, part) => Math.abs((data[at + part] ?? 0) - ((expected >> shift) & 255)) > 16,
        )
        if (difference) return true
      }
      return false
    },
  }
}

export interface Piece {
  /** The place of its upper left corner, in pixels. */
  x: number
  y: number
  pixels: Pixels
}

/** What a picture shows between these edges; null where they lie outside. */
export function cutOut({ x, y, pixels }: Piece, edges: readonly number[]): Piece | null {
  const [left = 0, top = 0, right = 0, bottom = 0] = edges
  // The edges count from the same origin as x and y, so these are taken off to get places within
  // the picture. For a piece at x 10 that is 50 wide, edges 5.2 and 20.5 give a start of max(0, 5
  // - 10) = 0 and a width of min(50, 21 - 10) - 0 = 11. Rounding outwards keeps pixels that are
  // only partly inside.
  const fromX = Math.max(0, Math.floor(left) - x)
  const fromY = Math.max(0, Math.floor(top) - y)
  const width = Math.min(pixels.width, Math.ceil(right) - x) - fromX
  const height = Math.min(pixels.height, Math.ceil(bottom) - y) - fromY
  if (width <= 0 || height <= 0) return null
  const data = new Uint8ClampedArray(width * height * 4)
  // Pixels lie row after row, 4 bytes each, so a narrower part has to be copied one row at a time.
  for (let row = 0; row < height; row++) {
    const from = ((fromY + row) * pixels.width + fromX) * 4
    data.set(pixels.data.subarray(from, from + width * 4), row * width * 4)
  }
  return { x: x + fromX, y: y + fromY, pixels: { width, height, data } }
}

/** A picture without its clear edges. */
function trim({ width, height, data }: Pixels): Piece | null {
  // The edges start the wrong way round, so that the first visible pixel sets all four. If there
  // is none, `right` stays at -1 and the answer is null.
  let left = width
  let top = height
  let right = -1
  let bottom = -1
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[(y * width + x) * 4 + 3]) {
        if (x < left) left = x
        if (x > right) right = x
        if (y < top) top = y
        bottom = y
      }
    }
  }
  if (right < 0) return null
  // `cutOut` takes right and bottom as the edges behind the last pixel, hence the 1: a single
  // visible column 4 gives the edges 4 and 5 and a width of 1.
  return cutOut({ x: 0, y: 0, pixels: { width, height, data } }, [left, top, right + 1, bottom + 1])
}
