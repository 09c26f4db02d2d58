export {
  type ConnectorKind,
  type DiagramConnector,
  type DiagramNode,
  getPortAnchor,
  type NodePositions,
  type Point,
} from './connectionDiagramUtils'
export {
  connectorStyles,
  type DiagramCaption,
  type DiagramLayout,
  diagramLegend,
  drawCaption,
  drawConnector,
  drawNode,
  layoutDiagram,
  type SvgPiece,
} from './diagramDrawing'
export { diagramFont, diagramSvg, withPaperColors } from './diagramSvg'
export { buildPackageDiagram, type PackageDiagram } from './packageDiagram'
export { svgToJpeg } from './svgToJpeg'
