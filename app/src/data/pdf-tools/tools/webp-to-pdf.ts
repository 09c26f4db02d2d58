/*
 * Offers the shared tool from pictures to PDF for WebP files alone, with texts and accepted types
 * of its own.
 */
import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'webp-to-pdf',
  order: 12,
  name: (t) => t('pdfTools.webp-to-pdf.name', 'WebP to PDF'),
  summary: (t) => t('pdfTools.webp-to-pdf.summary', 'Pictures from websites become pages'),
  features: ['image', 'picture', 'Bild'],
  accept: '.webp,image/webp',
})
