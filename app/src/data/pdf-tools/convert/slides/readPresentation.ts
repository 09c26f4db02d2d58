/*
 * Turns the bytes of a presentation into a pdfmake definition with one page per visible slide, and
 * counts what was lost. The package is opened once; then each slide gets its parents, its theme
 * and a `Source` that carries all of this through the drawing functions. Slides are set one after
 * another, so progress rises in order. Within a page, order is depth: background first, then
 * master, layout and slide.
 */
import type { Content as Node } from 'pdfmake/interfaces'
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Converted } from '../converter'
import { LossCounter } from '../losses'
import { type OpenPackage, openPackage } from '../openPackage'
import { readColor, readFill, readTheme } from './colors'
import { setPicture } from './setPicture'
import { setShapes } from './setShapes'
import { type Frame, type Sheet, type Source, unitsPerPoint } from './source'

/** The slide's layout, then its master. */
function findParents(files: OpenPackage, part: string): Sheet[] {
  const parents: Sheet[] = []
  let from = part
  // Each step starts from the part found before, so a missing layout also ends the search for a
  // master. The result runs from the nearest to the farthest; others rely on the last one being
  // the master.
  for (const type of ['slideLayout', 'slideMaster']) {
    const next = files.related(from, type)
    const root = next && files.xml(next)
    if (!root) break
    parents.push({ part: next, root })
    from = next
  }
  return parents
}

async function setBackground(sheets: readonly Sheet[], page: Frame, source: Source): Promise<Node[]> {
  // The nearest sheet with a background decides alone, even if its fill comes to nothing. The
  // picture is looked up among the relations of the sheet that names it, hence the changed
  // `sheet`.
  for (const sheet of sheets) {
    const background = elementsNamed('bg', sheet.root)[0]
    if (!background) continue
    const properties = childOf(background, 'bgPr')
    const picture = properties && childOf(properties, 'blipFill')
    if (picture) return setPicture(picture, page, { ...source, sheet })
    const fill = properties ? readFill(properties, source) : readColor(childOf(background, 'bgRef'), source)
    if (!fill) return []
    const { width, height } = page
    const ground = { type: 'rect' as const, x: 0, y: 0, w: width, h: height, color: fill.color, lineWidth: 0 }
    return [{ canvas: [ground], absolutePosition: { x: 0, y: 0 } }]
  }
  return []
}

const hidesParents = ({ root }: Sheet) => root.attributes.showMasterSp === '0'

const showsNumber = ({ root }: Sheet) =>
  elementsNamed('fld', root).some(({ attributes }) => attributes.type === 'slidenum')

async function setSlide(slide: Sheet, page: Frame, source: Source): Promise<Node[]> {
  const { parents } = source
  const family = [slide, ...parents]
  const nodes = await setBackground(family, page, source)
  // A slide hides what lies behind it, or only its layout does.
  const last = family.findIndex(hidesParents)
  // The sheet that hides its parents is still shown itself: found at 0, only the slide remains; at
  // 1, slide and layout do.
  const shown = last < 0 ? family : family.slice(0, last + 1)
  // Later nodes cover earlier ones, so the farthest parent must be drawn first.
  for (const sheet of shown.toReversed()) {
    const tree = elementsNamed('spTree', sheet.root)[0]
    if (tree) nodes.push(...(await setShapes(tree, (frame) => frame, page, { ...source, sheet })))
  }
  // A slide without a number field of its own gets a small grey number at the lower right.
  if (!showsNumber(slide)) {
    nodes.push({
      text: String(source.slideNumber),
      fontSize: 10,
      color: '#808080',
      absolutePosition: { x: page.width - 45, y: page.height - 22 },
    })
  }
  return nodes
}

function findSlides(files: OpenPackage, part: string, root: XmlElement) {
  const relations = files.relations(part)
  const first = Number(root.attributes.firstSlideNum ?? 1)
  // The index counts hidden slides too. With a first number of 1 and the second slide hidden, the
  // pages show 1 and 3.
  return elementsNamed('sldId', root).flatMap(({ attributes }, index) => {
    const target = relations.get(attributes['r:id'] ?? '')?.target
    const slide = target && files.xml(target)
    if (!slide || slide.attributes.show === '0') return []
    return [{ part: target, root: slide, number: first + index }]
  })
}

/** The slides of a presentation, in its own order, each on a page of its shape. */
export async function readPresentation(
  bytes: Uint8Array,
  _: unknown,
  progress: (done: number) => void,
): Promise<Converted> {
  const files = openPackage(bytes)
  const part = files.related('', 'officeDocument') ?? 'ppt/presentation.xml'
  const root = files.xml(part)
  if (!root) throw new Error('No presentation')
  const size = childOf(root, 'sldSz')?.attributes ?? {}
  const page: Frame = {
    x: 0,
    y: 0,
    width: Number(size.cx ?? 12_192_000) / unitsPerPoint,
    height: Number(size.cy ?? 6_858_000) / unitsPerPoint,
  }
  const counter = new LossCounter()
  const slides = findSlides(files, part, root)
  const content: Node[] = []
  for (const [index, slide] of slides.entries()) {
    const parents = findParents(files, slide.part)
    // The theme belongs to the last parent found; without parents, the presentation's own is
    // taken.
    const themePart = files.related(parents.at(-1)?.part ?? part, 'theme')
    const source: Source = {
      files,
      counter,
      sheet: slide,
      parents,
      defaults: childOf(root, 'defaultTextStyle'),
      theme: readTheme(themePart ? files.xml(themePart) : null),
      slideNumber: slide.number,
    }
    content.push({ stack: await setSlide(slide, page, source), ...(index > 0 && { pageBreak: 'before' }) })
    progress((index + 1) / slides.length)
  }
  return {
    definition: {
      pageSize: { width: page.width, height: page.height },
      // Room below the page: whatever hangs over its edge begins no further one.
      pageMargins: [0, 0, 0, -10 * page.height],
      defaultStyle: { font: 'Ubuntu' },
      content: content.length ? content : [' '],
    },
    losses: counter.losses,
  }
}
