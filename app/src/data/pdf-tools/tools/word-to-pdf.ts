/*
 * Describes the conversion of text documents to PDF and leaves the work to the shared converter.
 * Its readers cover RTF, HTML and DOCX, and each module is loaded only when its reader is asked
 * for.
 */
import { converter } from '../convert/converter'

export default converter({
  slug: 'word-to-pdf',
  order: 10,
  isDaily: true,
  name: (t) => t('pdfTools.word-to-pdf.name', 'Word to PDF'),
  summary: (t) => t('pdfTools.word-to-pdf.summary', 'Sets a text document as a PDF'),
  successMessage: (t) => t('pdfTools.word-to-pdf.success', 'Word document converted to PDF!'),
  features: ['docx', 'doc', 'document', 'letter', 'contract', 'dokument', 'brief', 'vertrag', 'umwandeln'],
  accept:
    '.docx,.docm,.dotx,.doc,.rtf,application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  options: {},
  statuses: { reading: 'Analyzing document...', converting: 'Converting Word to PDF...' },
  readers: {
    // The keys name kinds of content, not endings: .docm and .dotx are accepted but have no key of
    // their own.
    rtf: async () => (await import('../convert/rtf/readRtf')).readRtf,
    html: async () => (await import('../convert/books/readWebPage')).readWebPage,
    docx: async () => (await import('../convert/docx/readDocx')).readDocx,
  },
})
