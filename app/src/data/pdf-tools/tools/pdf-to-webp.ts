import { pagesToPicturesTool } from '../pdfium/pagesToPictures'

export default pagesToPicturesTool({
  slug: 'pdf-to-webp',
  order: 8,
  ending: 'webp',
  name: (t) => t('pdfTools.pdf-to-webp.name', 'PDF to WebP'),
  summary: (t) => t('pdfTools.pdf-to-webp.summary', 'Each page becomes a small picture for the web'),
  features: ['image', 'picture', 'website', 'Bild', 'Webseite'],
})
