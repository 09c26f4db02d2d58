export { ConnectionDiagram } from './ConnectionDiagram'
export { ConnectionDiagramLegend, diagramLegend } from './ConnectionDiagramLegend'
export { DeviceListBlock } from './DeviceListBlock'
export { copyDiagramSvg, exportDiagramJpeg, exportDiagramSvg, serializeDiagramSvg } from './diagramExport'
