/*
 * Gets runs out of drawings: pictures, charts and text boxes, with their sizes in points.
 * `readDrawing` walks the newer markup and `readOldDrawing` the older one. Both descend through
 * elements they don't know and hand down the size given by an outer frame. What can't be shown is
 * added to the loss counter in `source`, and text inside boxes goes back through
 * `source.readBlocks`.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { findChart } from '../charts/readChart'
import type { Run } from '../content'
import { attributeOf } from '../openPackage'
import { readTheme } from '../slides/colors'
import type { Source } from './source'

/**
 * Lengths in the newer markup are in EMU, 914400 to the inch: 914400 / 12700 = 72 points.
 */
const unitsPerPoint = 12700

/**
 * A missing, zero or unreadable length becomes undefined, so callers can fall back on another
 * size.
 */
const sizeOf = (element: XmlElement | undefined) => ({
  width: Number((element && attributeOf(element, 'cx')) ?? 0) / unitsPerPoint || undefined,
  height: Number((element && attributeOf(element, 'cy')) ?? 0) / unitsPerPoint || undefined,
})

interface Size {
  width?: number
  height?: number
}

function readPicture(id: string | undefined, size: Size, { files, part, counter }: Source): Run[] {
  const relation = files.relations(part).get(id ?? '')
  // A relation that is missing or external, or whose file isn't in the package, ends as one lost
  // picture.
  const picture = relation && !relation.isExternal ? files.bytes(relation.target) : undefined
  if (picture) return [{ picture, ...size }]
  // One on another server is never fetched: who sent the file would learn of it.
  counter.add('picture')
  return []
}

/** Whether a shape has a ground or an edge: its own, else that of its style. */
function isPainted(shape: XmlElement): boolean {
  const own = childOf(shape, 'spPr')
  const style = childOf(shape, 'style')
  const shows = (place: XmlElement | undefined, reference: string) => {
    // A fill given on the shape decides, even `noFill`. Only without one does the style count,
    // where index 0 means none. So `noFill` with a solid line is painted, and `noFill` alone,
    // without a style, is not.
    const fill = place?.children.find(({ name }) => name.endsWith('Fill'))
    const usual = style && childOf(style, reference)
    return fill ? fill.name !== 'noFill' : Boolean(usual && attributeOf(usual, 'idx') !== '0')
  }
  return shows(own, 'fillRef') || shows(own && childOf(own, 'ln'), 'lnRef')
}

/** Pictures and text boxes of a drawing, in their order; groups hold several. */
export function readDrawing(element: XmlElement, source: Source, given: Size = {}): Run[] {
  return element.children.flatMap((child): Run[] => {
    switch (child.name) {
      case 'inline':
      case 'anchor': {
        const facts = childOf(child, 'docPr')
        if (facts && attributeOf(facts, 'hidden') === '1') return []
        // The extent is the size on the page and is handed down to the picture or chart inside.
        return readDrawing(child, source, sizeOf(childOf(child, 'extent')))
      }
      case 'pic': {
        const fill = childOf(child, 'blipFill')
        const blip = fill && childOf(fill, 'blip')
        if (!blip) return []
        const frame = elementsNamed('xfrm', child)[0]
        const own = sizeOf(frame && childOf(frame, 'ext'))
        // In a group the extent belongs to the whole group, so each picture keeps the size of its
        // own frame. Elsewhere the extent wins if it has a width.
        const isGrouped = element.name === 'wgp' || element.name === 'grpSp'
        const size = isGrouped ? own : { ...own, ...(given.width && given) }
        // A cropped picture is shown whole, in its own shape.
        const crop = childOf(fill, 'srcRect')
        if (crop && Object.keys(crop.attributes).length > 0) size.height = undefined
        return readPicture(attributeOf(blip, 'embed') ?? attributeOf(blip, 'link'), size, source)
      }
      case 'txbxContent':
        // The block reader comes in through `source`, because its module already imports
        // `chooseBranch` from this one.
        return [{ box: source.readBlocks(child, source) }]
      case 'wsp': {
        // Of a shape only its words are kept: an arrow has none.
        const words = readDrawing(child, source, given)
        if (!words.length && isPainted(child)) source.counter.add('drawing')
        return words
      }
      case 'chart': {
        const { files, part } = source
        const theme = files.related(part, 'theme')
        const colors = { theme: readTheme(theme ? files.xml(theme) : null), parents: [] }
        const chart = findChart(files, part, child, colors)
        // Without an extent a chart is 430 by 250 points.
        if (chart) return [{ chart, width: given.width ?? 430, height: given.height ?? 250 }]
        source.counter.add('chart')
        return []
      }
      case 'relIds': {
        // A diagram: its words are kept, its shapes aren't.
        source.counter.add('drawing')
        const data = source.files.relations(source.part).get(attributeOf(child, 'dm') ?? '')
        const root = data && source.files.xml(data.target)
        const points = root ? elementsNamed('pt', root) : []
        // The text runs of a point are joined to one line, and points without text are dropped, so
        // each of the others becomes a paragraph of the box.
        const lines = points.map((point) =>
          elementsNamed('t', point)
            .map(({ text }) => text)
            .join(''),
        )
        const box = lines.filter(Boolean).map((text) => ({ style: 'normal' as const, runs: [{ text }] }))
        return box.length ? [{ box }] : []
      }
      case 'AlternateContent':
        // Only one branch is read, or the same drawing would appear twice.
        return readDrawing(chooseBranch(child), source, given)
      default:
        return readDrawing(child, source, given)
    }
  })
}

/** Chooses from a thing that stands there twice, for newer and for older programs. */
export function chooseBranch(element: XmlElement): XmlElement {
  const choice = childOf(element, 'Choice')
  const isKnown =
    choice && /^(wps|wpg|wpc|wp14|w14|w15|cx\d?|a14|am3d)$/.test(choice.attributes.Requires ?? 'wps')
  // A known choice comes first, then the fallback, then even an unknown choice, so something is
  // read wherever there is a branch. A choice without `Requires` counts as known.
  return (isKnown ? choice : childOf(element, 'Fallback')) ?? choice ?? element
}

/**
 * A pixel is 1/96 inch, so 96 px × 0.75 = 72 points.
 */
const pointsPer: Readonly<Record<string, number>> = { pt: 1, in: 72, cm: 28.35, mm: 2.835, px: 0.75 }

/** "width:120pt;height:1in" */
function readStyleSize(style = ''): Size {
  const read = (name: string) => {
    // The name must stand at the beginning or behind a semicolon, so `max-width` isn't taken for
    // `width`. "width:120pt;height:1in" gives 120 and 72, and a number with no unit or an unknown
    // one counts as points.
    const [, value, unit = 'pt'] = new RegExp(`(?:^|;)\\s*${name}:([\\d.]+)([a-z]*)`).exec(style) ?? []
    return value ? Number(value) * (pointsPer[unit] ?? 1) : undefined
  }
  return { width: read('width'), height: read('height') }
}

/** Drawings as older programs write them. */
export function readOldDrawing(element: XmlElement, source: Source, given: Size = {}): Run[] {
  return element.children.flatMap((child): Run[] => {
    if (child.name === 'imagedata')
      return readPicture(attributeOf(child, 'id') ?? child.attributes['r:id'], given, source)
    if (child.name === 'txbxContent') return [{ box: source.readBlocks(child, source) }]
    if (child.name === 'textpath') return [{ text: attributeOf(child, 'string') ?? '' }]
    if (child.name === 'drawing') return readDrawing(child, source)
    // A shape type is a template for shapes, not something on the page.
    if (child.name === 'shapetype') return []
    // The size stands on the shape and the picture inside it, so it is handed down. An element
    // without a width keeps the size from further out.
    const size = readStyleSize(child.attributes.style)
    return readOldDrawing(child, source, size.width ? size : given)
  })
}
