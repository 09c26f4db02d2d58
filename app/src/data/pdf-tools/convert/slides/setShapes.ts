/*
 * Walks through the shapes of a slide, layout, master or diagram and turns each into nodes with
 * absolute places. Groups, alternatives and diagrams lead back into the same walk, and each group
 * wraps the `Placing` it was given, so a shape needs only one call to get from its own scale to
 * the page. Place, fill and text settings are looked up in the shape first, then in its
 * placeholders. `source.sheet` must be the part that holds the elements, because pictures, charts
 * and links are found through its relations. What can't be drawn is counted as a loss and leaves a
 * gap.
 */
import type { CanvasElement, Content as Node } from 'pdfmake/interfaces'
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { findChart } from '../charts/readChart'
import { setChart } from '../charts/setChart'
import { chooseBranch } from '../docx/readDrawing'
import { readColor, readFill } from './colors'
import { findPlaceholders, placeholderOf } from './placeholders'
import { readTextBody } from './readTextBody'
import { setFreeform } from './setFreeform'
import { setGap, setPicture } from './setPicture'
import { setTable } from './setTable'
import { setTextBox } from './setText'
import { type Frame, type Source, unitsPerPoint } from './source'

/** Groups place their shapes on a scale of their own. */
export type Placing = (frame: Frame) => Frame

const pointsOf = (element: XmlElement | undefined, name: string) =>
  Number(element?.attributes[name] ?? 0) / unitsPerPoint

const readBox = (transform: XmlElement, offset: string, extent: string): Frame => ({
  x: pointsOf(childOf(transform, offset), 'x'),
  y: pointsOf(childOf(transform, offset), 'y'),
  width: pointsOf(childOf(transform, extent), 'cx'),
  height: pointsOf(childOf(transform, extent), 'cy'),
})

/** One that lies on its side takes its place turned around its middle. */
function readFrame(transform: XmlElement | undefined, place: Placing): Frame | undefined {
  // Without an offset the transform says nothing about the place, so the caller can ask the next
  // member of the family.
  if (!transform || !childOf(transform, 'off')) return undefined
  const frame = place(readBox(transform, 'off', 'ext'))
  // Brings any angle into 0 to 180, negative ones too: -90 becomes 90, and so does 270. Upside
  // down counts as upright, since the box is the same.
  const turn = (((Number(transform.attributes.rot ?? 0) / 60_000) % 180) + 180) % 180
  if (turn < 45 || turn > 135) return frame
  const { x, y, width, height } = frame
  // Keeps the middle and swaps the sides: 100 by 40 at 0, 0 becomes 40 by 100 at 30, -30.
  return { x: x + (width - height) / 2, y: y + (height - width) / 2, width: height, height: width }
}

function placeGroup(transform: XmlElement | undefined, place: Placing): Placing {
  // A group without a scale of its own leaves its shapes on that of its surroundings.
  if (!transform || !childOf(transform, 'chOff')) return place
  const outer = readBox(transform, 'off', 'ext')
  const inner = readBox(transform, 'chOff', 'chExt')
  const across = inner.width ? outer.width / inner.width : 1
  const down = inner.height ? outer.height / inner.height : 1
  // Moves from the inner scale to the outer one, then hands on to the surrounding group. If 200
  // inner units from 50 on fill 100 outer ones from 10 on, a shape at 150 lands at 10 + 100 × 0.5
  // = 60. An inner side of 0 keeps the factor 1 and avoids a division by zero.
  return ({ x, y, width, height }) =>
    place({
      x: outer.x + (x - inner.x) * across,
      y: outer.y + (y - inner.y) * down,
      width: width * across,
      height: height * down,
    })
}

const transformOf = (shape: XmlElement | undefined) => {
  // Graphic frames hold `xfrm` directly, while shapes and groups keep it in their properties.
  const properties = shape?.children.find(({ name }) => name === 'spPr' || name === 'grpSpPr')
  return shape && (childOf(shape, 'xfrm') ?? (properties && childOf(properties, 'xfrm')))
}

/** How far the corners of a rectangle are cut round, in thousandths of a percent of its shorter side. */
const usualRounding = 16_667

/** What a shape is drawn of. Of all ready-made ones only those without straight corners are told apart. */
function drawOutline(geometry: XmlElement | undefined, { width, height }: Frame) {
  if (geometry?.attributes.prst === 'ellipse')
    return { type: 'ellipse', x: width / 2, y: height / 2, r1: width / 2, r2: height / 2 } as const
  const rectangle = { type: 'rect', x: 0, y: 0, w: width, h: height } as const
  if (geometry?.attributes.prst !== 'roundRect') return rectangle
  // A stated value of 25000 on a box of 100 by 40 gives a radius of 10. Above 50000 the corners
  // would overlap, so it ends at half the shorter side.
  const said = /^val (\d+)$/.exec(elementsNamed('gd', geometry)[0]?.attributes.fmla ?? '')?.[1]
  const rounding = Math.min(50_000, Number(said ?? usualRounding))
  return { ...rectangle, r: (Math.min(width, height) * rounding) / 100_000 }
}

/** The shape's ground and edge. */
function setGround(shape: XmlElement, family: readonly XmlElement[], frame: Frame, source: Source): Node[] {
  const properties = family.map((member) => childOf(member, 'spPr')).filter((found) => found !== undefined)
  const style = childOf(shape, 'style')
  const fromStyle = (name: string) => {
    const reference = style && childOf(style, name)
    // Index 0 means that the style gives no fill or line, even if a colour stands within it.
    return reference && reference.attributes.idx !== '0' ? readColor(reference, source) : undefined
  }
  // Null counts as an answer here: a shape that says "no fill" must not take one from its layout
  // or its style. Only undefined lets the search go on.
  const said = properties.map((place) => readFill(place, source)).find((fill) => fill !== undefined)
  const geometry = elementsNamed('prstGeom', shape)[0]
  const isLine = shape.name === 'cxnSp' || geometry?.attributes.prst === 'line'
  const fill = isLine ? null : said === undefined ? fromStyle('fillRef') : said
  const edges = properties.map((place) => childOf(place, 'ln')).filter((found) => found !== undefined)
  const saidEdge = edges.map((edge) => readFill(edge, source)).find((found) => found !== undefined)
  const edge = saidEdge === undefined ? fromStyle('lnRef') : saidEdge
  if (!fill && !edge) return []
  const lineWidth = edge ? Math.max(0.25, Number(edges[0]?.attributes.w ?? 9525) / unitsPerPoint) : 0
  // An outline of its own goes first; the ready-made forms below are for when it gives null.
  const freeform = setFreeform(shape, frame, { fill, edge, lineWidth })
  if (freeform) return [freeform]
  const { x, y, width, height } = frame
  const look = { lineWidth, ...(edge && { lineColor: edge.color }) }
  const transform = transformOf(shape)?.attributes ?? {}
  // A line runs from the upper left to the lower right. One flip makes it rise; two cancel each
  // other.
  const isRising = (transform.flipH === '1') !== (transform.flipV === '1')
  const drawn: CanvasElement = isLine
    ? { type: 'line', x1: 0, y1: isRising ? height : 0, x2: width, y2: isRising ? 0 : height, ...look }
    : {
        ...drawOutline(geometry, frame),
        ...look,
        ...(fill && { color: fill.color, fillOpacity: fill.opacity }),
      }
  return [{ canvas: [drawn], absolutePosition: { x, y } }]
}

const anchors = { t: 'top', ctr: 'center', b: 'bottom' } as const

async function setShape(shape: XmlElement, place: Placing, page: Frame, source: Source): Promise<Node[]> {
  const ancestors = findPlaceholders(shape, source)
  const family = [shape, ...ancestors]
  // A placeholder on a slide often has no place of its own and takes the nearest one its parents
  // give. With none at all, the shape is left out, text included.
  const frame = family.map((member) => readFrame(transformOf(member), place)).find(Boolean)
  if (!frame) return []
  const properties = childOf(shape, 'spPr')
  const picture = properties && childOf(properties, 'blipFill')
  // A pattern within a drawn outline: as a whole picture it would cover what lies around it.
  const isPattern = picture && childOf(picture, 'tile') && elementsNamed('custGeom', shape).length > 0
  const ground = async () =>
    picture ? await setPicture(picture, frame, source) : setGround(shape, family, frame, source)
  const nodes = isPattern ? [] : await ground()
  const body = childOf(shape, 'txBody')
  if (!body) return nodes
  const bodies = family.map((member) => childOf(member, 'txBody')).filter((found) => found !== undefined)
  // Each setting is looked up by itself, so a shape can take its insets from the layout and still
  // set its own anchor.
  const bodyLook = (name: string) =>
    bodies.map((found) => childOf(found, 'bodyPr')?.attributes[name]).find((value) => value !== undefined)
  const inset = (name: string, usual: number) => Number(bodyLook(name) ?? usual) / unitsPerPoint
  const left = inset('lIns', 91_440)
  const top = inset('tIns', 45_720)
  const ownLook = childOf(body, 'bodyPr')
  const fitting = ownLook && childOf(ownLook, 'normAutofit')
  const textTransform = childOf(shape, 'txXfrm')
  // Text may have an area apart from the outline, and the insets count from that area.
  const area = (textTransform && readFrame(textTransform, place)) ?? frame
  const style = childOf(shape, 'style')
  const styleColor = readColor(style && childOf(style, 'fontRef'), source)?.color
  // The ground comes before the text, or it would cover it.
  return [
    ...nodes,
    ...setTextBox(
      {
        paragraphs: readTextBody(body, shape, ancestors, source, styleColor),
        frame: {
          x: area.x + left,
          y: area.y + top,
          width: area.width - left - inset('rIns', 91_440),
          height: area.height - top - inset('bIns', 45_720),
        },
        anchor: anchors[(bodyLook('anchor') ?? 't') as keyof typeof anchors] ?? 'top',
        isOneLine: bodyLook('wrap') === 'none',
        fits: ancestors.length > 0 || fitting !== undefined,
        usualScale: Number(fitting?.attributes.fontScale ?? 100_000) / 100_000,
      },
      page,
    ),
  ]
}

/** A diagram keeps its shapes in a part of its own. */
async function setDiagram(frame: Frame, ids: XmlElement, page: Frame, source: Source): Promise<Node[]> {
  const { files, sheet } = source
  const relations = files.relations(sheet.part)
  const data = files.xml(relations.get(ids.attributes['r:dm'] ?? '')?.target ?? '')
  // The way to the drawing takes two steps: the sheet's relation leads to the data, and the data
  // names another relation of the same sheet, which leads to the shapes.
  const drawingId = data && elementsNamed('dataModelExt', data)[0]?.attributes.relId
  const part = relations.get(drawingId ?? '')?.target
  const root = part && files.xml(part)
  const tree = root && childOf(root, 'spTree')
  if (!tree) {
    source.counter.add('drawing')
    return [setGap(frame)]
  }
  // The shapes are only moved to the frame's corner, not scaled.
  const place: Placing = (inner) => ({ ...inner, x: inner.x + frame.x, y: inner.y + frame.y })
  // From here on the drawing's own part is the sheet, so that the pictures in it are found among
  // its relations.
  return setShapes(tree, place, page, { ...source, sheet: { part, root } })
}

async function setGraphic(element: XmlElement, place: Placing, page: Frame, source: Source): Promise<Node[]> {
  const frame = readFrame(transformOf(element), place)
  if (!frame) return []
  const table = elementsNamed('tbl', element)[0]
  if (table) return setTable(table, frame, page, source)
  const diagram = elementsNamed('relIds', element)[0]
  if (diagram) return setDiagram(frame, diagram, page, source)
  const picture = elementsNamed('pic', element)[0]
  const fill = picture && childOf(picture, 'blipFill')
  if (fill) return setPicture(fill, frame, source)
  const reference = elementsNamed('chart', element)[0]
  const chart = reference && findChart(source.files, source.sheet.part, reference, source)
  if (chart && frame.width > 1 && frame.height > 1) {
    return [
      { stack: [setChart(chart, frame.width, frame.height)], absolutePosition: { x: frame.x, y: frame.y } },
    ]
  }
  source.counter.add(reference ? 'chart' : 'document')
  return [setGap(frame)]
}

const isHidden = (element: XmlElement) =>
  element.children.some(
    ({ name, children }) => /^nv/.test(name) && children.some(({ attributes }) => attributes.hidden === '1'),
  )

/** All shapes of a tree in their order, each above the one before. */
export async function setShapes(
  tree: XmlElement,
  place: Placing,
  page: Frame,
  source: Source,
): Promise<Node[]> {
  const nodes: Node[] = []
  // Tells whether a parent is being drawn just now, not the slide itself.
  const isOfParent = source.parents.some(({ part }) => part === source.sheet.part)
  for (const child of tree.children) {
    // What a layout holds open for its slides is shown by them.
    if (isHidden(child) || (isOfParent && placeholderOf(child))) continue
    // Each call is awaited before the next child, which keeps the nodes in the order of the tree
    // and so keeps upper shapes on top.
    if (child.name === 'sp' || child.name === 'cxnSp')
      nodes.push(...(await setShape(child, place, page, source)))
    else if (child.name === 'grpSp')
      nodes.push(...(await setShapes(child, placeGroup(transformOf(child), place), page, source)))
    else if (child.name === 'graphicFrame') nodes.push(...(await setGraphic(child, place, page, source)))
    else if (child.name === 'AlternateContent')
      nodes.push(...(await setShapes(chooseBranch(child), place, page, source)))
    else if (child.name === 'pic') {
      const fill = childOf(child, 'blipFill')
      const ancestors = findPlaceholders(child, source)
      const frame = [child, ...ancestors].map((member) => readFrame(transformOf(member), place)).find(Boolean)
      // A film or sound is counted as lost, but its still picture is drawn all the same.
      if (elementsNamed('videoFile', child).length + elementsNamed('audioFile', child).length)
        source.counter.add('media')
      if (fill && frame) nodes.push(...(await setPicture(fill, frame, source)))
    }
  }
  return nodes
}
