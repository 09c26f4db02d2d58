/*
 * Sets up picturesToPdfTool for BMP files with their own slug, texts and accepted types, without a
 * run here.
 */
import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'bmp-to-pdf',
  order: 13,
  name: (t) => t('pdfTools.bmp-to-pdf.name', 'BMP to PDF'),
  summary: (t) => t('pdfTools.bmp-to-pdf.summary', 'Old pictures without compression become pages'),
  features: ['bitmap', 'image', 'Bild'],
  accept: '.bmp,image/bmp',
})
