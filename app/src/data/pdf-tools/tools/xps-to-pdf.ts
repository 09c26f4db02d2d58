/*
 * Describes the conversion of XPS and OpenXPS files to PDF for the shared converter, with a single
 * reader.
 */
import { converter } from '../convert/converter'

export default converter({
  slug: 'xps-to-pdf',
  order: 100,
  name: (t) => t('pdfTools.xps-to-pdf.name', 'XPS to PDF'),
  summary: (t) => t('pdfTools.xps-to-pdf.summary', 'Its pages stay as they are'),
  successMessage: (t) => t('pdfTools.xps-to-pdf.success', 'XPS document converted to PDF!'),
  features: ['oxps', 'openxps', 'printout', 'ausdruck', 'druckdatei', 'umwandeln'],
  accept: '.xps,.oxps,application/oxps,application/vnd.ms-xpsdocument',
  options: {},
  statuses: { converting: 'Converting XPS to PDF...' },
  readers: { xps: async () => (await import('../convert/xps/readXps')).readXps },
})
