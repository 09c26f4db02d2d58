/*
 * Sets up the shared picture tool for any image type, with HEIC endings listed separately beside
 * the general pattern.
 */
import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'image-to-pdf',
  order: 7,
  name: (t) => t('pdfTools.image-to-pdf.name', 'Image to PDF'),
  summary: (t) => t('pdfTools.image-to-pdf.summary', 'Pictures of all kinds become pages, in your order'),
  features: ['photo', 'picture', 'jpg', 'png', 'Foto', 'Fotos', 'Bilder'],
  accept: 'image/*,.heic,.heif',
})
