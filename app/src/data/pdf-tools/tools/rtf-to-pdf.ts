/*
 * Describes the conversion of rich text to PDF and leaves the work to the shared converter, which
 * gets a table of readers to load when needed.
 */
import { converter } from '../convert/converter'

export default converter({
  slug: 'rtf-to-pdf',
  order: 60,
  name: (t) => t('pdfTools.rtf-to-pdf.name', 'RTF to PDF'),
  summary: (t) => t('pdfTools.rtf-to-pdf.summary', 'Sets rich text as a PDF'),
  successMessage: (t) => t('pdfTools.rtf-to-pdf.success', 'RTF document converted to PDF!'),
  features: ['rich text', 'document', 'formatierter text', 'umwandeln'],
  accept: '.rtf,application/rtf,text/rtf',
  options: {},
  statuses: { reading: 'Analyzing document content...', converting: 'Converting RTF to PDF...' },
  readers: {
    // Each entry imports its module only when called, so that listing this tool loads no parser.
    rtf: async () => (await import('../convert/rtf/readRtf')).readRtf,
    docx: async () => (await import('../convert/docx/readDocx')).readDocx,
  },
})
