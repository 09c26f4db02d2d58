import { diagramFont, svgToJpeg, withPaperColors } from '@/data/pdf/briefing/diagram'
import { formatExportFilename } from '@/shared/utils/formatExportFilename'
import { type SaveResult, saveFile } from '@/shared/utils/io/saveFile'

const svgNamespace = 'http://www.w3.org/2000/svg'

/** The whole drawing as a document of its own, whatever part of it the screen shows. */
export function serializeDiagramSvg(svg: SVGElement | null | undefined): string {
  if (!svg) throw new Error('No SVG element provided')
  const copy = svg.cloneNode(true) as SVGElement
  const style = document.createElementNS(svgNamespace, 'style')
  style.textContent = `text{font-family:${diagramFont}}`
  copy.prepend(style)
  copy.setAttribute('xmlns', svgNamespace)
  // Nothing can be pressed or moved on paper.
  for (const node of copy.querySelectorAll('[role="button"]')) {
    for (const name of ['role', 'tabindex', 'style', 'aria-pressed']) node.removeAttribute(name)
  }
  const whole = copy.dataset.viewBox
  if (whole) {
    const [, , width = '', height = ''] = whole.split(' ')
    copy.setAttribute('viewBox', whole)
    copy.setAttribute('width', width)
    copy.setAttribute('height', height)
    for (const name of ['style', 'class', 'data-view-box']) copy.removeAttribute(name)
  }
  const text = new XMLSerializer().serializeToString(copy)
  return `<?xml version="1.0" encoding="UTF-8"?>\n${withPaperColors(text)}`
}

const fileName = (projectName: string | undefined, extension: string) =>
  `${formatExportFilename('{projectName}', { name: projectName })}.${extension}`

export async function exportDiagramJpeg(
  svg: SVGElement | null | undefined,
  projectName: string | undefined,
  quality = 0.92,
  scale = 2,
): Promise<SaveResult> {
  const blob = await svgToJpeg(serializeDiagramSvg(svg), quality, scale)
  return saveFile(blob, fileName(projectName, 'jpeg'))
}

export function exportDiagramSvg(
  svg: SVGElement | null | undefined,
  projectName: string | undefined,
): Promise<SaveResult> {
  const blob = new Blob([serializeDiagramSvg(svg)], { type: 'image/svg+xml;charset=utf-8' })
  return saveFile(blob, fileName(projectName, 'svg'))
}

export const copyDiagramSvg = (svg: SVGElement | null | undefined): Promise<void> =>
  navigator.clipboard.writeText(serializeDiagramSvg(svg))
