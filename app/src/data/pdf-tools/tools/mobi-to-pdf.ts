import { bookOptions } from '../convert/books/bookPage'
import { bookReaders } from '../convert/books/bookReaders'
import { converter } from '../convert/converter'

export default converter({
  slug: 'mobi-to-pdf',
  order: 90,
  name: (t) => t('pdfTools.mobi-to-pdf.name', 'MOBI to PDF'),
  summary: (t) => t('pdfTools.mobi-to-pdf.summary', 'Sets a MOBI or AZW3 book as a PDF'),
  successMessage: (t) => t('pdfTools.mobi-to-pdf.success', 'MOBI ebook converted to PDF!'),
  features: ['azw3', 'e-book', 'ebook', 'book', 'buch', 'umwandeln'],
  accept: '.mobi,.azw,.azw3,.prc,application/x-mobipocket-ebook',
  options: bookOptions,
  statuses: { reading: 'Analyzing document content...', converting: 'Converting MOBI to PDF...' },
  readers: bookReaders,
})
