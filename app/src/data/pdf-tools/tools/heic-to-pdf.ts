/*
 * Sets up the shared picture tool for HEIC and HEIF photos, accepting them by ending as well as by
 * type.
 */
import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'heic-to-pdf',
  order: 5,
  name: (t) => t('pdfTools.heic-to-pdf.name', 'HEIC to PDF'),
  summary: (t) => t('pdfTools.heic-to-pdf.summary', 'Photos of a phone become pages'),
  features: ['iPhone', 'photo', 'phone', 'Foto', 'Handy', 'heif'],
  accept: '.heic,.heif,image/heic,image/heif',
})
