/*
 * Sets up the EPUB converter from the shared book options and readers, which the FB2 tool uses as
 * well, so a change to either shared part affects both tools. Only texts, order and accepted files
 * are its own.
 */
import { bookOptions } from '../convert/books/bookPage'
import { bookReaders } from '../convert/books/bookReaders'
import { converter } from '../convert/converter'

export default converter({
  slug: 'epub-to-pdf',
  order: 70,
  name: (t) => t('pdfTools.epub-to-pdf.name', 'EPUB to PDF'),
  summary: (t) => t('pdfTools.epub-to-pdf.summary', 'Sets a book as a PDF'),
  successMessage: (t) => t('pdfTools.epub-to-pdf.success', 'EPUB ebook converted to PDF!'),
  features: ['e-book', 'ebook', 'book', 'buch', 'umwandeln'],
  accept: '.epub,application/epub+zip',
  options: bookOptions,
  statuses: { reading: 'Analyzing document content...', converting: 'Converting EPUB to PDF...' },
  readers: bookReaders,
})
