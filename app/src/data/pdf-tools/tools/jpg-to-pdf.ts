/*
 * Sets up the shared picture tool for JPEG photos only, as one of the tools marked for daily use.
 */
import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'jpg-to-pdf',
  order: 4,
  isDaily: true,
  name: (t) => t('pdfTools.jpg-to-pdf.name', 'JPG to PDF'),
  summary: (t) => t('pdfTools.jpg-to-pdf.summary', 'Photos become pages, in your order'),
  features: ['photo', 'image', 'picture', 'Foto', 'Bild', 'jpeg'],
  accept: '.jpg,.jpeg,image/jpeg',
})
