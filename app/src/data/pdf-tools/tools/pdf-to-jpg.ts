import { pagesToPicturesTool } from '../pdfium/pagesToPictures'

export default pagesToPicturesTool({
  slug: 'pdf-to-jpg',
  order: 3,
  isDaily: true,
  ending: 'jpg',
  name: (t) => t('pdfTools.pdf-to-jpg.name', 'PDF to JPG'),
  summary: (t) => t('pdfTools.pdf-to-jpg.summary', 'Each page becomes a picture that opens everywhere'),
  features: ['image', 'picture', 'photo', 'jpeg', 'Bild', 'Foto', 'Seite als Bild'],
})
