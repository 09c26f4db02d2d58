/*
 * Turns the nodes and connectors of a diagram into trees of SVG pieces, without deciding whether
 * they end up as text or as screen elements. layoutDiagram has to run first: it measures the nodes
 * and the view box, and the drawing functions take their measures from that one layout, so lines,
 * boxes and caption agree. Connectors and the caption come out in the coordinates of the diagram,
 * whereas a node is drawn around its own origin. Most colours are CSS variables with a fallback,
 * which lets the same pieces follow a theme or be given fixed colours.
 */
import type { Translate } from '@/i18n'
import {
  buildEdgePath,
  type ConnectorKind,
  computeDiagramViewBox,
  computeNodeSizes,
  connectorLineHeight,
  type DiagramConnector,
  type DiagramIcon,
  type DiagramNode,
  type DiagramViewBox,
  getPortAnchor,
  labelLineHeight,
  type NodePositions,
  type NodeSizes,
  type Point,
} from './connectionDiagramUtils'

/** A piece of a drawing, which becomes text for files and elements for the screen. */
export interface SvgPiece {
  tag: 'g' | 'path' | 'rect' | 'text' | 'tspan'
  /** Names as React has them ("strokeWidth"). */
  attributes: Record<string, string | number>
  /**
   * A string is the text of the element, an array its children in the order they are painted.
   */
  content?: string | SvgPiece[]
}

/** What the lines mean, in words. */
export const diagramLegend = (t: Translate): Record<ConnectorKind, string> => ({
  power: t('diagram.legendPower', 'Power'),
  video: t('diagram.legendVideo', 'Video'),
  fiz: t('diagram.legendFIZ', 'FIZ'),
})

/** The screen's colours come from the theme; files get those behind the comma, or `paperColors`. */
export const connectorStyles: Record<ConnectorKind, { color: string; dash?: string }> = {
  power: { color: 'var(--diagram-power-stroke, #ef4444)' },
  video: { color: 'var(--diagram-video-stroke, #3b82f6)', dash: '7 4' },
  fiz: { color: 'var(--diagram-fiz-stroke, #10b981)', dash: '2 4' },
}

/**
 * The fallbacks must stay free of parentheses: withPaperColors looks for `var(name, fallback)`
 * with a pattern that stops at brackets, so an `rgb(...)` here would stay in the file as a
 * variable.
 */
const surface = 'var(--diagram-surface, #ffffff)'
const border = 'var(--diagram-border, #7c7c7c)'
const text = 'var(--diagram-text, #141414)'
const quietText = 'var(--diagram-quiet-text, #5c5c5c)'

/**
 * Open strokes with their middle around y 12. drawNode scales them by .75 and shifts them up by 9,
 * and 12 × .75 − 9 = 0 puts that middle on the centre line of the node.
 */
const icons: Record<DiagramIcon, string> = {
  camera: 'M3 7h12v11H3zM15 11l6-3.5v10L15 14',
  battery: 'M3 8h14v8H3zM20.5 11v2M6.5 11v2M10 11v2M13.5 11v2',
  monitor: 'M3 5h18v11H3zM9 20h6M12 16v4',
  radio:
    'M12 11v9M8.5 14.5a5 5 0 0 1 0-7M15.5 7.5a5 5 0 0 1 0 7M5.5 17.5a9.2 9.2 0 0 1 0-13M18.5 4.5a9.2 9.2 0 0 1 0 13',
  controller: 'M4 8h16M4 16h16M9 5v6M15 13v6',
  motor: 'M12 4a8 8 0 1 0 .01 0zM12 9.5a2.5 2.5 0 1 0 .01 0zM12 4v5.5M5.1 16l4.7-2.7M18.9 16l-4.7-2.7',
  ruler: 'M3 8.5h18v7H3zM7 8.5v3M11 8.5v3M15 8.5v3M19 8.5v3',
}

/**
 * Positions are the centres of the nodes. Sizes and view box are derived from the other fields, so
 * a moved node calls for a new layout, not a changed position in this one.
 */
export interface DiagramLayout {
  nodes: readonly DiagramNode[]
  connectors: readonly DiagramConnector[]
  positions: NodePositions
  sizes: NodeSizes
  viewBox: DiagramViewBox
}

export function layoutDiagram(
  nodes: readonly DiagramNode[],
  connectors: readonly DiagramConnector[],
  positions: NodePositions,
): DiagramLayout {
  const ids = nodes.map(({ id }) => id)
  const sizes = computeNodeSizes(ids, Object.fromEntries(nodes.map((node) => [node.id, node])))
  // Has to follow the measuring, because nodes can differ in height and the box must enclose each
  // at its own.
  const viewBox = computeDiagramViewBox(positions, ids, sizes.nodeW, sizes.nodeH, sizes.nodeHeights)
  return { nodes, connectors, positions, sizes, viewBox }
}

/** Away from the line: beside an upright one, above a level one, and above a slope on its open side. */
function labelAnchor(from: Point, to: Point): 'start' | 'middle' | 'end' {
  const across = to.x - from.x
  const down = to.y - from.y
  // A slope of 45 degrees or more counts as upright: 100 across and 100 down already starts the
  // label beside the line.
  if (Math.abs(down) >= Math.abs(across)) return 'start'
  // A small drop still passes for level, so 200 across and 10 down centres the label.
  if (Math.abs(down) < 20) return 'middle'
  // y grows downwards, so a line rising to the right, say 200 across and −60 down, gives a
  // negative product and its label ends at the anchor. Exchanging the two ends flips both signs
  // and leaves the answer as it was.
  return across * down < 0 ? 'end' : 'start'
}

export function drawConnector(
  connector: DiagramConnector,
  { positions, sizes, viewBox }: DiagramLayout,
): SvgPiece {
  const { color, dash } = connectorStyles[connector.kind]
  const { path, labelX, labelY, labelLines } = buildEdgePath(
    positions,
    connector.from,
    connector.to,
    connector,
    sizes.nodeW,
    sizes.nodeH,
    viewBox.maxY,
    sizes.nodeHeights,
  )
  const ends = [
    [connector.from, connector.fromSide],
    [connector.to, connector.toSide],
  ] as const
  // These anchors serve only to align the label; the path itself comes from buildEdgePath, which
  // gets the same positions and sizes. The cast restores the pair that `map` widens to a plain
  // array.
  const [from, to] = ends.map(([id, side]) =>
    getPortAnchor(positions, id, side, sizes.nodeW, sizes.nodeH, sizes.nodeHeights),
  ) as [Point, Point]
  // SVG paints in document order, so the text comes after the path and its rim covers the line. A
  // connector with a route of its own has its label centred, since the direction between its ports
  // says little about the line there.
  return {
    tag: 'g',
    attributes: {},
    content: [
      {
        tag: 'path',
        attributes: {
          d: path,
          fill: 'none',
          stroke: color,
          strokeWidth: 2,
          strokeLinecap: 'round',
          ...(dash && { strokeDasharray: dash }),
        },
      },
      {
        tag: 'text',
        attributes: {
          fontSize: 11,
          fill: quietText,
          textAnchor: connector.route ? 'middle' : labelAnchor(from, to),
          // A rim in the colour of the ground keeps the label readable on its line.
          stroke: surface,
          strokeWidth: 5,
          strokeLinejoin: 'round',
          paintOrder: 'stroke',
        },
        content: labelLines.map((line, index) => ({
          tag: 'tspan',
          attributes: { x: labelX, y: labelY + index * connectorLineHeight },
          content: line,
        })),
      },
    ],
  }
}

/** A node around its own centre; whoever places it moves the whole group. */
export function drawNode(node: DiagramNode, { sizes }: DiagramLayout): SvgPiece[] {
  const { nodeW: width } = sizes
  // Heights are kept by node; one without an entry gets the common height.
  const height = sizes.nodeHeights[node.id] ?? sizes.nodeH
  const lines = sizes.nodeLines[node.id] ?? []
  const icon = sizes.nodeIcons[node.id]
  const left = -width / 2
  // Leaves room for an icon or a tape. In a node 200 wide, `left` is −100 and the text begins at
  // −58, or at −86 when there is neither.
  const textLeft = left + (icon || node.tape ? 42 : 14)
  const blockHeight = lines.length * labelLineHeight + (node.detail ? 14 : 0)
  // SVG places text by its baseline, hence the 12 added to the top of the centred block. With two
  // lines of 16 and a detail, the block would be 46 high and the first baseline at −23 + 12 = −11.
  const firstLine = -blockHeight / 2 + 12
  const words = (content: string, y: number, style: Record<string, string | number>): SvgPiece => ({
    tag: 'text',
    attributes: { x: textLeft, y, ...style },
    content,
  })
  // The filled box has to come first or it would cover the rest. A tape takes the place of the
  // icon, as both stand in the same space left of the text.
  return [
    {
      tag: 'rect',
      attributes: { x: left, y: -height / 2, width, height, rx: 6, fill: surface, stroke: border },
    },
    ...(icon && !node.tape
      ? [
          {
            tag: 'path' as const,
            attributes: {
              d: icons[icon],
              transform: `translate(${left + 12} -9) scale(.75)`,
              fill: 'none',
              stroke: quietText,
              strokeWidth: 1.8,
              strokeLinecap: 'round',
              strokeLinejoin: 'round',
            },
          },
        ]
      : []),
    ...(node.tape ? drawTape(node.tape, left + 10) : []),
    ...lines.map((line, index) =>
      words(line, firstLine + index * labelLineHeight, { fontSize: 13, fontWeight: 600, fill: text }),
    ),
    ...(node.detail
      ? [
          words(node.detail, firstLine + lines.length * labelLineHeight - 1, {
            fontSize: 12,
            fill: quietText,
          }),
        ]
      : []),
  ]
}

export interface DiagramCaption {
  title: string
  /** What the lines mean, in words. */
  legend: Record<ConnectorKind, string>
}

/** What a drawing needs to say by itself once it is on paper: whose it is, and what its lines mean. */
export function drawCaption(
  { title, legend }: DiagramCaption,
  { connectors, viewBox: { vbX, vbY, vbW, vbH } }: DiagramLayout,
): SvgPiece {
  const left = vbX + 24
  const words = (
    content: string,
    x: number,
    y: number,
    style: Record<string, string | number>,
  ): SvgPiece => ({
    tag: 'text',
    attributes: { x, y, ...style },
    content,
  })
  // Reckons 8 units to a character and 24 of margin on either side. A drawing 640 wide holds 74
  // characters, so a longer title keeps its first 73 and gets an ellipsis.
  const longest = Math.floor((vbW - 48) / 8)
  // Follows the order of connectorStyles, not that of the connectors, and leaves out kinds that no
  // connector has.
  const kinds = (Object.keys(connectorStyles) as ConnectorKind[]).filter((kind) =>
    connectors.some((connector) => connector.kind === kind),
  )
  const low = vbY + vbH - 24
  return {
    tag: 'g',
    attributes: { className: 'diagram-caption' },
    content: [
      words(title.length > longest ? `${title.slice(0, longest - 1)}…` : title, left, vbY + 24, {
        fontSize: 14,
        fontWeight: 600,
        fill: text,
      }),
      ...kinds.flatMap((kind, index): SvgPiece[] => {
        // The entries stand at a fixed distance, so a legend text has 130 − 36 = 94 units before
        // it meets the next sample line.
        const x = left + index * 130
        const { color, dash } = connectorStyles[kind]
        const line = { d: `M ${x} ${low - 4} h 28`, stroke: color, strokeWidth: 2, strokeLinecap: 'round' }
        return [
          { tag: 'path', attributes: { ...line, ...(dash && { strokeDasharray: dash }) } },
          words(legend[kind], x + 36, low, { fontSize: 12, fill: quietText }),
        ]
      }),
    ],
  }
}

/**
 * Drawn around y 0 like the rest of the node; the letter is centred at x + 12, half the width of
 * the square.
 */
const drawTape = ({ letter, color }: { letter: string; color: string }, x: number): SvgPiece[] => [
  { tag: 'rect', attributes: { x, y: -12, width: 24, height: 24, rx: 3, fill: color } },
  {
    tag: 'text',
    attributes: { x: x + 12, y: 5, fontSize: 14, fontWeight: 700, fill: '#ffffff', textAnchor: 'middle' },
    content: letter,
  },
]
