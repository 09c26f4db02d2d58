/*
 * Translates the elements of an XPS page into PDF operators. Drawing walks the tree and appends to
 * one shared list of lines, which becomes the page's content stream at the end; fonts, pictures,
 * opacities and shadings are entered in the page's resources on first use. Because the order of
 * the lines is the order of painting, a call to draw has to be awaited before the next one, and
 * finish comes last. Changes to the graphics state are held between "q" and "Q", so that they
 * don't reach what follows.
 */
import { PDFDict, type PDFDocument, PDFName, type PDFPage, type PDFRef } from '@cantoo/pdf-lib'
import type { XmlElement } from '@/shared/utils/parseXml'
import {
  type Color,
  gradientFunction,
  readColor,
  readMatrix,
  readNumbers,
  readStops,
  writeFigures,
} from './brushes'
import { drawPath, type Figure, type Matrix, movePoint, toNumber } from './pathData'
import { placeGlyphs } from './placeGlyphs'
import type { XpsFont } from './XpsFont'

export interface DrawingSource {
  document: PDFDocument
  font: (address: string) => XpsFont | null
  /** Finds a picture. Null where it can't be shown; that is counted. */
  picture: (address: string) => Promise<PDFRef | null>
  /** What a page names and uses several times. */
  resources: ReadonlyMap<string, XmlElement>
}
type Value = string | XmlElement | undefined

const numbers = (...values: number[]) => values.map(toNumber).join(' ')
const joins: Readonly<Record<string, number>> = { Round: 1, Bevel: 2 }
/**
 * PDF has no pointed cap, so a triangle becomes round. Names that aren't listed fall back to 0, a
 * flat cap or a mitred join.
 */
const caps: Readonly<Record<string, number>> = { Round: 1, Square: 2, Triangle: 1 }

/**
 * The matrix that undoes another, or null if that one flattens everything to a line or point. [2 0
 * 0 2 10 0] gives [0.5 0 0 0.5 -5 0].
 */
function invert([a, b, c, d, e, f]: Matrix): Matrix | null {
  const size = a * d - b * c
  if (!size) return null
  return [d / size, -b / size, -c / size, a / size, (c * f - d * e) / size, (b * e - a * f) / size]
}

/** Draws the elements of an XPS page as they are, in its own units from its upper left corner. */
export class PageDrawer {
  readonly #lines: string[] = []
  /**
   * From kind and key to the name in the resources, such as "/F0". The number counts over all
   * kinds.
   */
  readonly #names = new Map<string, string>()
  readonly #source: DrawingSource
  readonly #page: PDFPage

  constructor(page: PDFPage, source: DrawingSource) {
    this.#page = page
    this.#source = source
    // XPS counts 96 units an inch from the top, PDF 72 from the bottom. On a page 842 points high,
    // y = 100 lands at 842 - 75 = 767. It has to be the first line, as all later matrices build on
    // it.
    this.#lines.push(`0.75 0 0 -0.75 0 ${toNumber(page.getHeight())} cm`)
  }

  /**
   * To be called once: a second call would add the same drawing again.
   */
  finish(): void {
    const { context } = this.#source.document
    this.#page.node.addContentStream(context.register(context.flateStream(this.#lines.join('\n'))))
  }

  /**
   * Opacity multiplies on the way down: a path of 0.5 in a canvas of 0.5 is drawn with 0.25.
   * Elements of other names are passed over.
   */
  async draw(element: XmlElement, outerOpacity = 1): Promise<void> {
    if (!['Canvas', 'Path', 'Glyphs'].includes(element.name)) return
    const opacity = outerOpacity * Number(element.attributes.Opacity ?? 1)
    this.#lines.push('q')
    // The transform goes before the clip, which is given in the element's own coordinates.
    this.#transform(this.#valueOf(element, 'RenderTransform'))
    const clip = this.#figure(this.#valueOf(element, 'Clip'))
    if (clip) this.#clip(clip)
    if (element.name === 'Canvas') {
      // One after another, since children that load pictures at the same time would mix their
      // lines.
      for (const child of element.children) await this.draw(child, opacity)
    } else if (element.name === 'Path') await this.#drawFigure(element, opacity)
    else this.#drawText(element, opacity)
    this.#lines.push('Q')
  }

  /** What an element says by an attribute, an element of its own, or the name of a resource. */
  #valueOf(element: XmlElement, name: string): Value {
    const text = element.attributes[name]
    // A resource that isn't found gives undefined, as if the property had not been set.
    const resource = /^\{StaticResource\s+(\S+)\}$/.exec(text ?? '')?.[1]
    if (resource) return this.#source.resources.get(resource)
    return text ?? element.children.find((child) => child.name === `${element.name}.${name}`)?.children[0]
  }

  /**
   * Takes both the short notation in an attribute and a geometry element, which is first written
   * out in that notation.
   */
  #figure(value: Value): Figure | null {
    if (!value) return null
    if (typeof value === 'string') return drawPath(value)
    const transform = this.#valueOf(value, 'Transform')
    return drawPath(writeFigures(value), this.#matrixOf(transform))
  }

  #matrixOf = (value: Value) => readMatrix(typeof value === 'string' ? value : value?.attributes.Matrix)

  #transform(value: Value): void {
    const matrix = this.#matrixOf(value)
    if (matrix) this.#lines.push(`${numbers(...matrix)} cm`)
  }

  #clip({ path, isEvenOdd }: Figure): void {
    // An empty path still needs a point, so that the clip hides everything. "n" ends the path
    // without painting it.
    this.#lines.push(path || '0 0 m', isEvenOdd ? 'W* n' : 'W n')
  }

  /** Names what the page uses, once for each. */
  #name(kind: 'Font' | 'XObject' | 'ExtGState' | 'Shading', key: string, make: () => PDFRef): string {
    // Repeated use returns here, so "make" registers a new object just once for each key.
    const known = this.#names.get(`${kind} ${key}`)
    if (known) return known
    const { Resources } = this.#page.node.normalizedEntries()
    const kindName = PDFName.of(kind)
    if (!Resources.has(kindName)) Resources.set(kindName, this.#source.document.context.obj({}))
    const name = `${kind[0]}${this.#names.size}`
    Resources.lookup(kindName, PDFDict).set(PDFName.of(name), make())
    this.#names.set(`${kind} ${key}`, `/${name}`)
    return `/${name}`
  }

  #setOpacity(opacity: number): void {
    // Full opacity writes nothing and relies on the state still being at its start, so a lower
    // value must be closed off by "Q" first.
    if (opacity >= 1) return
    const { context } = this.#source.document
    const value = Number(toNumber(Math.max(0, opacity)))
    const make = () => context.register(context.obj({ ca: value, CA: value }))
    this.#lines.push(`${this.#name('ExtGState', String(value), make)} gs`)
  }

  /** The colour of a brush, for what can only have one. */
  #colorOf(brush: Value): Color {
    // A gradient is represented by its first stop.
    if (typeof brush === 'string') return readColor(brush)
    const color = brush?.name.endsWith('GradientBrush')
      ? (readStops(brush)[0]?.color ?? readColor())
      : readColor(brush?.attributes.Color)
    return { ...color, opacity: color.opacity * Number(brush?.attributes.Opacity ?? 1) }
  }

  async #drawFigure(element: XmlElement, opacity: number): Promise<void> {
    const figure = this.#figure(this.#valueOf(element, 'Data'))
    if (!figure?.path) return
    const fill = this.#valueOf(element, 'Fill')
    if (fill) {
      // Keeps the fill's opacity and clip away from the stroke, which is painted afterwards on
      // top.
      this.#lines.push('q')
      if (typeof fill === 'string' || fill.name === 'SolidColorBrush') {
        const color = this.#colorOf(fill)
        this.#setOpacity(opacity * color.opacity)
        this.#lines.push(`${numbers(...color.rgb)} rg`, figure.path, figure.isEvenOdd ? 'f*' : 'f')
      } else {
        // Gradients and tiles cover an area of their own, so the figure becomes the clip that
        // bounds them.
        this.#clip(figure)
        const own = opacity * Number(fill.attributes.Opacity ?? 1)
        if (fill.name.endsWith('GradientBrush')) this.#drawGradient(fill, own)
        else await this.#drawTiles(fill, figure, own)
      }
      this.#lines.push('Q')
    }
    const stroke = this.#valueOf(element, 'Stroke')
    if (!stroke) return
    const { attributes } = element
    const color = this.#colorOf(stroke)
    const width = Number(attributes.StrokeThickness ?? 1)
    // XPS gives dashes as multiples of the line's thickness: "3 1" at a thickness of 2 becomes 6
    // and 2. The offset below is scaled likewise, and a pattern of zeros alone is left out.
    const dashes = readNumbers(attributes.StrokeDashArray).map((part) => part * width)
    this.#setOpacity(opacity * color.opacity)
    this.#lines.push(
      `${numbers(...color.rgb)} RG ${toNumber(width)} w`,
      `${joins[attributes.StrokeLineJoin ?? ''] ?? 0} j ${caps[attributes.StrokeStartLineCap ?? ''] ?? 0} J`,
      `${numbers(Math.max(1, Number(attributes.StrokeMiterLimit ?? 10)))} M`,
      dashes.some(Boolean)
        ? `[${numbers(...dashes)}] ${toNumber(Number(attributes.StrokeDashOffset ?? 0) * width)} d`
        : '',
      figure.path,
      'S',
    )
  }

  /**
   * Paints everything inside the current clip, so the caller has to set the clip and restore the
   * state.
   */
  #drawGradient(brush: XmlElement, opacity: number): void {
    const stops = readStops(brush)
    if (!stops.length) return
    const { context } = this.#source.document
    const { attributes } = brush
    this.#transform(this.#valueOf(brush, 'Transform'))
    let coordinates = [...readNumbers(attributes.StartPoint), ...readNumbers(attributes.EndPoint)]
    const isRound = brush.name === 'RadialGradientBrush'
    if (isRound) {
      const [x = 0, y = 0] = readNumbers(attributes.Center)
      const [fromX = x, fromY = y] = readNumbers(attributes.GradientOrigin)
      // A radius that is missing or zero becomes 1, which keeps the division below defined.
      const radius = Number(attributes.RadiusX) || 1
      const high = Number(attributes.RadiusY) || 1
      const flat = high / radius
      // PDF shades between circles, so an ellipse is a circle squeezed around its centre. With
      // radii 100 and 50 and a centre at y = 80, the factor is 0.5 and the shift 40, which leaves
      // 80 in place. An origin at y = 60 is stretched to 40 beforehand and lands on 60 again.
      this.#lines.push(`1 0 0 ${numbers(flat, 0, y * (1 - flat))} cm`)
      coordinates = [fromX, y + (fromY - y) / flat, 0, x, y, radius]
    }
    const shading = {
      ShadingType: isRound ? 3 : 2,
      ColorSpace: 'DeviceRGB',
      Coords: coordinates,
      Extend: [true, true],
      Function: gradientFunction(stops),
    }
    // The whole gradient has one opacity: the mean of its colours.
    this.#setOpacity((opacity * stops.reduce((sum, { color }) => sum + color.opacity, 0)) / stops.length)
    // The key is the shading's full description, so equal gradients share one object.
    const make = () => context.register(context.obj(shading as never))
    this.#lines.push(`${this.#name('Shading', JSON.stringify(shading), make)} sh`)
  }

  /** A picture or a drawing fills the figure, once or side by side. */
  async #drawTiles(brush: XmlElement, { points }: Figure, opacity: number): Promise<void> {
    const { Viewport, Viewbox, TileMode = 'None', ImageSource } = brush.attributes
    const [x = 0, y = 0, width = 0, height = 0] = readNumbers(Viewport)
    // Without a Viewbox the drawing keeps its scale, as its size is then that of the tile.
    const [left = 0, top = 0, boxWidth = width, boxHeight = height] = readNumbers(Viewbox)
    if (!width || !height) return
    const matrix = this.#matrixOf(this.#valueOf(brush, 'Transform'))
    const back = matrix && invert(matrix)
    this.#transform(this.#valueOf(brush, 'Transform'))
    // Tiles are counted in the brush's coordinates, so the figure's points are moved back into
    // them.
    const reach = points.map((point) => (back ? movePoint(back, point) : point))
    // First and last tile that the figure touches. From 5 to 25 with tiles of 10 from 0 on, these
    // are 0 and 2; an end at exactly 20 gives 1, without an extra tile. A brush that doesn't
    // repeat has just tile 0.
    const range = (values: number[], start: number, size: number) =>
      TileMode === 'None'
        ? [0, 0]
        : [
            Math.floor((Math.min(...values) - start) / size),
            Math.ceil((Math.max(...values) - start) / size) - 1,
          ]
    const [fromX = 0, toX = 0] = range(
      reach.map((point) => point[0]),
      x,
      width,
    )
    const [fromY = 0, toY = 0] = range(
      reach.map((point) => point[1]),
      y,
      height,
    )
    // The converted form names a picture and then a colour profile; the picture's address alone is
    // taken.
    const address = /^\{ColorConvertedBitmap\s+(\S+)/.exec(ImageSource ?? '')?.[1] ?? ImageSource
    const picture = address ? await this.#source.picture(address) : null
    const visual = this.#valueOf(brush, 'Visual')
    // More tiles than these are a grey area to the eye.
    if ((toX - fromX + 1) * (toY - fromY + 1) > 2000) return
    for (let row = fromY; row <= toY; row++) {
      for (let column = fromX; column <= toX; column++) {
        const atX = x + column * width
        const atY = y + row * height
        this.#lines.push('q')
        if (picture) {
          this.#setOpacity(opacity)
          const name = this.#name('XObject', picture.toString(), () => picture)
          // A PDF picture fills a unit square with its top at 1. The negative height turns it
          // upright on the flipped page, so it starts from the tile's lower edge.
          this.#lines.push(`${numbers(width, 0, 0, -height, atX, atY + height)} cm ${name} Do`)
        } else if (visual && typeof visual !== 'string') {
          const scaleX = width / boxWidth
          const scaleY = height / boxHeight
          // Clips before scaling, while the tile's coordinates still hold, so that the drawing
          // can't spill into its neighbours.
          this.#lines.push(`${numbers(atX, atY, width, height)} re W n`)
          // Puts the Viewbox's corner on the tile's: with a scale of 2, left = 5 and atX = 100,
          // the shift is 90, and 5 * 2 + 90 = 100.
          this.#lines.push(`${numbers(scaleX, 0, 0, scaleY, atX - left * scaleX, atY - top * scaleY)} cm`)
          await this.draw(visual, opacity)
        }
        this.#lines.push('Q')
      }
    }
  }

  #drawText(element: XmlElement, opacity: number): void {
    const { attributes } = element
    const size = Number(attributes.FontRenderingEmSize)
    const font = this.#source.font(attributes.FontUri ?? '')
    if (!size || !font) return
    const color = this.#colorOf(this.#valueOf(element, 'Fill'))
    const style = attributes.StyleSimulations ?? ''
    this.#setOpacity(opacity * color.opacity)
    this.#lines.push(
      `${numbers(...color.rgb)} rg BT ${this.#name('Font', font.ref.toString(), () => font.ref)} ${toNumber(size)} Tf`,
    )
    // Bold is imitated by also stroking the outlines in the text's colour, a thirtieth of its size
    // wide.
    if (style.includes('Bold')) this.#lines.push(`${numbers(...color.rgb)} RG ${toNumber(size / 30)} w 2 Tr`)
    const lean = style.includes('Italic') ? 0.34 : 0
    let line = ''
    // NaN means that no position has been written yet, so the first glyph sets one.
    let penX = Number.NaN
    let penY = 0
    const flush = () => {
      if (line) this.#lines.push(`[${line}] TJ`)
      line = ''
    }
    // Positions and advances are in parts of the font's size. Glyphs on one baseline are gathered
    // into a single TJ, with corrections between them where the pen isn't where the next glyph
    // belongs.
    for (const { code, x, y, advance } of placeGlyphs(attributes, font)) {
      if (y !== penY || Number.isNaN(penX)) {
        // What was gathered belongs to the old position and must be written before Tm replaces it.
        flush()
        const origin = [Number(attributes.OriginX) + x * size, Number(attributes.OriginY) - y * size] as const
        // The -1 sets the letters upright on the flipped page, and "lean" slants them for imitated
        // italics.
        this.#lines.push(`${numbers(1, 0, lean, -1, ...origin)} Tm`)
      } else if (Math.abs(penX - x) > 0.0005) line += toNumber((penX - x) * 1000)
      line += `<${code}>`
      penX = x + advance
      penY = y
    }
    flush()
    this.#lines.push('ET')
  }
}
