export { ConnectionDiagram } from './ConnectionDiagram'
export { ConnectionDiagramLegend } from './ConnectionDiagramLegend'
export { copyDiagramSvg, exportDiagramJpeg, exportDiagramSvg, serializeDiagramSvg } from './diagramExport'
