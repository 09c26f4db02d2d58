import type { CameraPackage, DeviceCatalog } from '@/types'
import type { DiagramNode, NodePositions } from './connectionDiagramUtils'
import {
  type DiagramCaption,
  type DiagramLayout,
  drawCaption,
  drawConnector,
  drawNode,
  layoutDiagram,
  type SvgPiece,
} from './diagramDrawing'
import { buildPackageDiagram } from './packageDiagram'
import { svgToJpeg } from './svgToJpeg'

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

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escapeText = (value: string | number) => String(value).replace(/[&<>"]/g, (sign) => signs[sign] ?? sign)
const attributeName = (name: string) =>
  name === 'className' ? 'class' : name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

function pieceText({ tag, attributes, content = '' }: SvgPiece): string {
  const list = Object.entries(attributes).map(
    ([name, value]) => ` ${attributeName(name)}="${escapeText(value)}"`,
  )
  const inner = typeof content === 'string' ? escapeText(content) : content.map(pieceText).join('')
  return `<${tag}${list.join('')}>${inner}</${tag}>`
}

function diagramSvgText(layout: DiagramLayout, caption?: DiagramCaption): string {
  const { vbX, vbY, vbW, vbH } = layout.viewBox
  const connectors = layout.connectors.map((connector) => pieceText(drawConnector(connector, layout)))
  const nodes = layout.nodes.map((node) => {
    const { x, y } = layout.positions[node.id] ?? { x: 0, y: 0 }
    return pieceText({
      tag: 'g',
      attributes: { transform: `translate(${x} ${y})` },
      content: drawNode(node, layout),
    })
  })
  return withPaperColors(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${vbX} ${vbY} ${vbW} ${vbH}" width="${vbW}" height="${vbH}" font-family="${diagramFont}">${connectors.join('')}${nodes.join('')}${caption ? pieceText(drawCaption(caption, layout)) : ''}</svg>`,
  )
}

/** The diagram of a package without any screen; null when it has no devices. */
export function packageDiagramSvg(
  cameraPackage: Partial<CameraPackage>,
  catalog: DeviceCatalog | null | undefined,
  tape?: DiagramNode['tape'],
  moved: NodePositions = {},
  caption?: DiagramCaption,
): string | null {
  const { nodes, connectors, positions } = buildPackageDiagram(cameraPackage, catalog, tape)
  if (!nodes.length) return null
  return diagramSvgText(layoutDiagram(nodes, connectors, { ...positions, ...moved }), caption)
}

/** The same as a JPEG in a data address, for documents. */
export async function packageDiagramImage(
  ...input: Parameters<typeof packageDiagramSvg>
): Promise<string | null> {
  const svg = packageDiagramSvg(...input)
  if (!svg) return null
  const blob = await svgToJpeg(svg)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}
