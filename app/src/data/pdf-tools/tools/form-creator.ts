/*
 * Adds form fields, placed by hand, to one PDF. The list of fields goes from the option through
 * run to createFields, which works on the document that editFile opens.
 */
import type { NewField } from '../draw/createFields'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'form-creator',
  group: 'edit',
  order: 11,
  name: (t) => t('pdfTools.form-creator.name', 'Form Creator'),
  summary: (t) => t('pdfTools.form-creator.summary', 'Puts fields onto the pages for others to fill in'),
  action: (t) => t('pdfTools.form-creator.action', 'Create form'),
  resultWord: (t) => t('pdfTools.form-creator.result', 'form'),
  features: ['fields', 'fillable', 'checkbox', 'Formular erstellen', 'Felder', 'ausfüllbar'],
  accept: pdfFiles,
  options: {
    fields: {
      kind: 'byHand',
      value: [] as readonly NewField[],
      label: (t) => t('pdfTools.form-creator.fields', 'Fields'),
    },
  },
  async run([file], { name, fields }, progress) {
    const [{ editFile }, { createFields }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/createFields'),
    ])
    // The arrow returns what createFields gives back, so that a promise would reach editFile and
    // not be dropped.
    return editFile(file, { name, edit: (document) => createFields(document, fields) }, progress)
  },
})
