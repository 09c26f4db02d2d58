/*
 * Builds a pdfmake document from a content's blocks. `setContent` first prepares the pictures, the
 * only step that waits, and collects the anchors; both travel in the setting, so the layout after
 * it can run straight through. `setBlocks` sends each block to `setTable` or `setParagraph` and is
 * itself part of the setting; a paragraph with a box calls it again. A depth other than 0 means
 * smaller text, closer lines, no page starts and no outline.
 */
import type { Content as Node, TDocumentDefinitions } from 'pdfmake/interfaces'
import { setChart } from '../charts/setChart'
import {
  type Block,
  type Content,
  isTable,
  type PageShape,
  type Paragraph,
  type ParagraphStyle,
} from '../content'
import type { LossCounter } from '../losses'
import { measureText } from './measureText'
import { type PreparedPicture, picturesOf, preparePicture } from './preparePictures'
import { setTable } from './setTable'
import { cellSize, type Setting } from './setting'

const a4: PageShape = { width: 595, height: 842, margin: 72 }

const styles: Readonly<Record<ParagraphStyle, { size: number; after: number; bold?: boolean }>> = {
  title: { size: 24, after: 12, bold: true },
  subtitle: { size: 14, after: 8 },
  heading1: { size: 18, after: 10, bold: true },
  heading2: { size: 16, after: 8, bold: true },
  heading3: { size: 14, after: 6, bold: true },
  heading4: { size: 13, after: 5, bold: true },
  normal: { size: 11, after: 4 },
  list: { size: 11, after: 2 },
  note: { size: 9, after: 2 },
  code: { size: 9, after: 0 },
}
const headings = ['heading1', 'heading2', 'heading3', 'heading4']

/** The generator multiplies the height that the font has by itself. */
export const lineHeight = (factor: number) => factor / 1.149
/**
 * Points for each level of a list, and the step by which the room for labels grows.
 */
const indent = 20

/**
 * Anchors inside tables are not collected, so `setParagraph` sets links to them as mere text.
 */
const anchorsOf = (blocks: readonly Block[]): string[] =>
  blocks.flatMap((block) => {
    if (isTable(block)) return []
    if (block.anchor) return [block.anchor]
    return []
  })

/** Flows a content onto pages: order and look of it count, not where it stood. */
export async function setContent(
  content: Content,
  counter: LossCounter,
  { hasPictures = true }: { hasPictures?: boolean } = {},
): Promise<TDocumentDefinitions> {
  const { page = a4 } = content
  const width = page.width - 2 * page.margin
  const pictures = new Map<Uint8Array, PreparedPicture>()
  for (const run of picturesOf(content.blocks)) {
    // The key is the byte array itself, so runs that share one are prepared once. A failure is not
    // remembered: each such run is tried again and counted as lost.
    const prepared = pictures.get(run.picture) ?? (hasPictures ? await preparePicture(run, width) : null)
    if (prepared) pictures.set(run.picture, prepared)
    else counter.add('picture')
  }
  const anchors = new Set(anchorsOf(content.blocks))
  const setting: Setting = { pictures, page, anchors, depth: 0, setBlocks }
  return {
    info: { title: content.title },
    pageSize: { width: page.width, height: page.height },
    pageMargins: page.margin,
    defaultStyle: { font: 'Ubuntu', fontSize: 11 },
    content: setBlocks(content.blocks, width, setting),
  }
}

const setBlocks = (blocks: readonly Block[], width: number, setting: Setting): Node[] =>
  blocks.flatMap((block, index) => {
    const nodes = isTable(block) ? setTable(block, width, setting) : setParagraph(block, width, setting)
    // The first block stands on a new page anyway; a break before it would leave an empty one.
    const startsPage = block.startsPage && index > 0 && !setting.depth
    return startsPage ? [{ stack: nodes, pageBreak: 'before' }] : nodes
  })

function setParagraph(paragraph: Paragraph, width: number, setting: Setting): Node[] {
  const { style, list, align, runs, anchor } = paragraph
  const { after, bold, size: ownSize } = styles[style]
  const size = setting.depth ? Math.min(ownSize, cellSize) : ownSize
  // A label 18 points wide needs (18 + 4) / 20 steps, rounded up to 2, so 40 points. Even an empty
  // label takes one step.
  const label = list?.label ?? ''
  // Labels take as many steps as they need, so that texts of one level stand below each other.
  const labelWidth = list ? indent * Math.ceil((measureText(label, size, bold) + 4) / indent) : 0
  // Deep levels stop at a third of the width, so that room for the text remains: level 9 in 451
  // points gets about 150, not 180.
  const left = list ? Math.min(list.level * indent, width / 3) : 0
  const nodes: Node[] = []
  let texts: Node[] = []
  let isLabelled = false

  // Closes the texts gathered so far into one node. Pictures, charts and boxes are nodes of their
  // own, so a paragraph may need several.
  const flush = () => {
    const hasText = texts.length > 0
    // An empty paragraph still gets a line with a space and so keeps its height, but none is added
    // after a picture.
    if (!hasText && (nodes.length > 0 || (list && isLabelled))) return
    const text: Node = {
      text: hasText ? texts : ' ',
      fontSize: size,
      lineHeight: lineHeight(setting.depth ? 1.25 : 1.5),
      ...(bold && { bold }),
      ...(align && { alignment: align }),
      ...(headings.includes(style) &&
        !setting.depth &&
        hasText && { outline: true, headlineLevel: headings.indexOf(style) + 1 }),
    }
    // A new array, not an emptied one: the node just made still holds the old.
    texts = []
    if (!list) nodes.push(text)
    else {
      // Only the first text of an entry shows the label. Later ones get a blank in its column and
      // so stay in line.
      const shown: Node = isLabelled
        ? ' '
        : {
            text: label,
            fontSize: size,
            lineHeight: lineHeight(setting.depth ? 1.25 : 1.5),
            bold,
            noWrap: true,
          }
      nodes.push({
        columns: [
          { width: labelWidth, stack: [shown] },
          { width: '*', stack: [text] },
        ],
      })
      isLabelled = true
    }
  }

  for (const run of runs) {
    if ('text' in run) {
      // What remains in `look`, such as bold and colour, has the names that the generator knows.
      const { text, script, mark, link, pageOf, underline, strike, ...look } = run
      const decoration = [underline && 'underline', strike && 'lineThrough'].filter(Boolean)
      const isWithin = link?.startsWith('#')
      // A page reference takes the place of the old number only if its anchor exists; otherwise
      // the text stays. Links follow the same rule: "#top" needs the anchor "top", and other
      // addresses need one of the listed schemes, or the text stands without a link.
      texts.push({
        ...look,
        ...(pageOf && setting.anchors.has(pageOf)
          ? { pageReference: pageOf }
          : { text: text.replaceAll('\t', '    ') }),
        ...(script && { [script]: true }),
        ...(mark && { background: mark }),
        ...(decoration.length && { decoration }),
        ...(link && !isWithin && /^(https?|mailto|tel):/i.test(link) && { link }),
        ...(link && isWithin && setting.anchors.has(link.slice(1)) && { linkToDestination: link.slice(1) }),
      } as Node)
      continue
    }
    // Text before a picture, chart or box must be closed first, or it would come out behind it.
    if (texts.length) flush()
    if ('box' in run) nodes.push(...setBlocks(run.box, width - left - labelWidth, setting))
    else if ('chart' in run) {
      // The tighter of width and height decides, and nothing is enlarged: a chart of 600 by 300 in
      // 451 points on A4 gets about 0.75, so 451 by 225.5.
      const scale = Math.min(1, (width - left) / run.width, findTallest(setting) / run.height)
      const shown = setChart(run.chart, run.width * scale, run.height * scale)
      nodes.push({ stack: [shown], margin: [0, 0, 0, 5] })
    } else nodes.push(setPicture(setting.pictures.get(run.picture), run, width - left, setting))
  }
  flush()
  const [first] = nodes
  return [
    {
      stack: nodes,
      margin: [left, 0, 0, setting.depth ? 0 : after], // cells have their own padding
      ...(anchor && { id: anchor }),
      ...(typeof first === 'object' && 'headlineLevel' in first && { headlineLevel: first.headlineLevel }),
    },
  ]
}

/**
 * The height between the margins less 50 points to spare: 842 - 144 - 50 = 648 on the default
 * page.
 */
const findTallest = ({ page }: Setting) => page.height - 2 * page.margin - 50

/** A gap of the same size tells where one is missing. */
function setPicture(
  picture: PreparedPicture | undefined,
  wanted: { width?: number; height?: number },
  widest: number,
  setting: Setting,
): Node {
  // A width of 0 counts as not given, here and for the height.
  const ownWidth = wanted.width || picture?.width || 100
  // A missing height follows the picture's proportions: 400 by 300 shown 200 wide becomes 150
  // high.
  const ownHeight = wanted.height || (picture ? (ownWidth * picture.height) / picture.width : 100)
  // One factor for both sides keeps the proportions; the 1 keeps small pictures from growing.
  const scale = Math.min(1, widest / ownWidth, findTallest(setting) / ownHeight)
  const width = ownWidth * scale
  const height = ownHeight * scale
  if (picture) return { image: picture.dataUrl, width, height, alignment: 'center', margin: [0, 0, 0, 5] }
  return {
    canvas: [{ type: 'rect', x: 0, y: 0, w: width, h: height, lineColor: '#B3B3B3', dash: { length: 4 } }],
    alignment: 'center',
    margin: [0, 0, 0, 5],
  }
}
