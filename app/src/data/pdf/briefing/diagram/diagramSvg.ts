import { escapeHtml } from '@/shared/utils/escapeHtml'
import { pdfRuns } from '../../pdfText'
import type { NodePositions } from './connectionDiagramUtils'
import {
  type DiagramCaption,
  drawCaption,
  drawConnector,
  drawNode,
  layoutDiagram,
  type SvgPiece,
} from './diagramDrawing'
import type { PackageDiagram } from './packageDiagram'

/** The light look, which files have whatever the screen shows. */
const paperColors: Record<string, string> = {
  '--diagram-power-stroke': '#001589',
  '--diagram-video-stroke': '#424242',
  '--diagram-fiz-stroke': '#424242',
}

/** Other programs know no colour variables and would leave out what has one. */
export const withPaperColors = (svg: string): string =>
  svg.replace(
    /var\((--[\w-]+)\s*,\s*([^()]+)\)/g,
    (_, name: string, fallback: string) => paperColors[name] ?? fallback,
  )

export const diagramFont = "'IBM Plex Sans Variable', 'IBM Plex Sans', system-ui, sans-serif"

const attributeName = (name: string) =>
  name === 'className' ? 'class' : name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

const element = (tag: string, attributes: SvgPiece['attributes'], inner: string) =>
  `<${tag}${Object.entries(attributes)
    .map(([name, value]) => ` ${attributeName(name)}="${escapeHtml(value)}"`)
    .join('')}>${inner}</${tag}>`

/** The generator chooses the font of a sign by its family alone. */
const words = (text: string) =>
  pdfRuns(text)
    .map((run) =>
      run.font ? element('tspan', { fontFamily: run.font }, escapeHtml(run.text)) : escapeHtml(run.text),
    )
    .join('')

function pieceText({ tag, attributes, content = '' }: SvgPiece): string {
  const inner = typeof content === 'string' ? words(content) : content.map(pieceText).join('')
  const { paintOrder, ...style } = attributes
  if (!paintOrder) return element(tag, style, inner)
  // The generator knows no order of painting: the rim is a text of its own below the other.
  const { stroke, strokeWidth, strokeLinejoin, ...plain } = style
  return element(tag, { ...style, fill: 'none' }, inner) + element(tag, plain, inner)
}

/** The diagram of a package for documents; null when it has no devices. */
export function diagramSvg(
  { nodes, connectors, positions }: PackageDiagram,
  caption?: DiagramCaption,
  moved: NodePositions = {},
): string | null {
  if (!nodes.length) return null
  const layout = layoutDiagram(nodes, connectors, { ...positions, ...moved })
  const { vbX, vbY, vbW, vbH } = layout.viewBox
  const pieces = [
    ...connectors.map((connector) => drawConnector(connector, layout)),
    ...nodes.map((node): SvgPiece => {
      const { x, y } = layout.positions[node.id] ?? { x: 0, y: 0 }
      return { tag: 'g', attributes: { transform: `translate(${x} ${y})` }, content: drawNode(node, layout) }
    }),
    ...(caption ? [drawCaption(caption, layout)] : []),
  ]
  return withPaperColors(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${vbX} ${vbY} ${vbW} ${vbH}" width="${vbW}" height="${vbH}" font-family="Ubuntu, sans-serif">${pieces.map(pieceText).join('')}</svg>`,
  )
}
