import { picturesToPdfTool } from '../pictures/picturesToPdfTool'

export default picturesToPdfTool({
  slug: 'png-to-pdf',
  order: 6,
  name: (t) => t('pdfTools.png-to-pdf.name', 'PNG to PDF'),
  summary: (t) =>
    t('pdfTools.png-to-pdf.summary', 'Screenshots and drawings become pages, as sharp as they are'),
  features: ['screenshot', 'image', 'Bild', 'Bildschirmfoto'],
  accept: '.png,image/png',
})
