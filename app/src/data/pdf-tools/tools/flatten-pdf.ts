/*
 * Flattens one PDF by running it through editFile with isFlat set.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'flatten-pdf',
  group: 'secure',
  order: 6,
  name: (t) => t('pdfTools.flatten-pdf.name', 'Flatten PDF'),
  summary: (t) => t('pdfTools.flatten-pdf.summary', 'Filled-in fields and notes can’t be changed any more'),
  action: (t) => t('pdfTools.flatten-pdf.action', 'Flatten file'),
  resultWord: (t) => t('pdfTools.flatten-pdf.result', 'flat'),
  features: ['form', 'fields', 'fix', 'Formular', 'Felder', 'festschreiben', 'reduzieren'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const { editFile } = await import('../qpdf/editFile')
    // The flag does all the work. The edit callback is empty because this tool has nothing of its
    // own to change in the document.
    return editFile(file, { name, isFlat: true, edit: () => {} }, progress)
  },
})
