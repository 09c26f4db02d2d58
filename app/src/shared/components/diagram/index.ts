export { ConnectionDiagram } from './ConnectionDiagram'
export { ConnectionDiagramLegend } from './ConnectionDiagramLegend'
export { DeviceListBlock } from './DeviceListBlock'
export { copyDiagramSvg, exportDiagramJpeg, exportDiagramSvg, serializeDiagramSvg } from './diagramExport'
