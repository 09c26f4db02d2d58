import { pagesToPicturesTool } from '../pdfium/pagesToPictures'

export default pagesToPicturesTool({
  slug: 'pdf-to-png',
  order: 4,
  ending: 'png',
  name: (t) => t('pdfTools.pdf-to-png.name', 'PDF to PNG'),
  summary: (t) => t('pdfTools.pdf-to-png.summary', 'Each page becomes a picture with sharp letters'),
  features: ['image', 'picture', 'screenshot', 'Bild', 'Seite als Bild'],
})
