/*
 * Sets up the FictionBook converter from the same book options and readers as the EPUB tool. The
 * accepted endings include zipped books, and only a text for the converting step is given, none
 * for reading.
 */
import { bookOptions } from '../convert/books/bookPage'
import { bookReaders } from '../convert/books/bookReaders'
import { converter } from '../convert/converter'

export default converter({
  slug: 'fb2-to-pdf',
  order: 80,
  name: (t) => t('pdfTools.fb2-to-pdf.name', 'FB2 to PDF'),
  summary: (t) => t('pdfTools.fb2-to-pdf.summary', 'Sets a FictionBook as a PDF'),
  successMessage: (t) => t('pdfTools.fb2-to-pdf.success', 'FB2 ebook converted to PDF!'),
  features: ['e-book', 'ebook', 'book', 'fictionbook', 'buch', 'umwandeln'],
  accept: '.fb2,.fb2.zip,.fbz,.zip,application/x-fictionbook+xml',
  options: bookOptions,
  statuses: { converting: 'Converting FB2 to PDF...' },
  readers: bookReaders,
})
