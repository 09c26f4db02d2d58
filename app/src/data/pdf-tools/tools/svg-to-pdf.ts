/*
 * Turns up to 100 SVG files into one PDF through drawingsToPdf, which is loaded when run is
 * called.
 */
import { pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'svg-to-pdf',
  group: 'toPdf',
  order: 11,
  name: (t) => t('pdfTools.svg-to-pdf.name', 'SVG to PDF'),
  summary: (t) => t('pdfTools.svg-to-pdf.summary', 'Drawings become pages and stay sharp at any size'),
  action: (t) => t('pdfTools.makePdf', 'Make PDF'),
  resultWord: (t) => t('pdfTools.asPdf', 'as PDF'),
  features: ['vector', 'drawing', 'logo', 'plan', 'Vektor', 'Zeichnung'],
  accept: '.svg,image/svg+xml',
  maxFiles: 100,
  options: {},
  async run(files, { name }, progress) {
    const { drawingsToPdf } = await import('../pictures/drawingsToPdf')
    // One page is reported for each file, so 4 drawings give a count of 4 without the PDF being
    // read again.
    return pdfOutput(await drawingsToPdf(files, progress), name, { pages: files.length })
  },
})
