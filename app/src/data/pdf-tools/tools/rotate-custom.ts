import type { PDFDocument } from '@cantoo/pdf-lib'
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'rotate-custom',
  group: 'organize',
  order: 7,
  name: (t) => t('pdfTools.rotate-custom.name', 'Rotate by Any Angle'),
  summary: (t) => t('pdfTools.rotate-custom.summary', 'Straightens crooked scans; nothing is cut off'),
  action: (t) => t('pdfTools.rotate-custom.action', 'Rotate pages'),
  resultWord: (t) => t('pdfTools.rotate-custom.result', 'straightened'),
  features: ['straighten', 'deskew', 'degrees', 'custom rotation', 'gerade rücken', 'schief', 'Winkel'],
  accept: pdfFiles,
  options: {
    angle: {
      kind: 'number',
      value: 0,
      min: -180,
      max: 180,
      unit: () => '°',
      label: (t) => t('pdfTools.rotate-custom.angle', 'Degrees clockwise'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, angle, range }, progress) {
    const [{ editFile }, { movePages }, { transform }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/movePages'),
      import('../pdfium/matrix'),
    ])
    const edit = (document: PDFDocument) => {
      const count = document.getPageCount()
      const pages = parsePageRange(range || `1-${count}`, count)
      if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
      const turned = new Set(pages.map((page) => document.getPage(page - 1)))
      movePages(document, (page) => {
        const { x, y, width, height } = page.getCropBox()
        const radians = turned.has(page) ? (-angle * Math.PI) / 180 : 0
        const cos = Math.cos(radians)
        const sin = Math.sin(radians)
        const corners = [
          [x, y],
          [x + width, y],
          [x, y + height],
          [x + width, y + height],
        ].map(([left = 0, bottom = 0]) => transform([cos, sin, -sin, cos, 0, 0], left, bottom))
        const xs = corners.map(([left]) => left)
        const ys = corners.map(([, bottom]) => bottom)
        const left = Math.min(...xs)
        const bottom = Math.min(...ys)
        return {
          matrix: [cos, sin, -sin, cos, -left, -bottom],
          width: Math.max(...xs) - left,
          height: Math.max(...ys) - bottom,
        }
      })
    }
    return editFile(file, { name, isFlat: true, keepsStickyNotes: true, edit }, progress)
  },
})
