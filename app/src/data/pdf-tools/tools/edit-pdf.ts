import type { Mark } from '../draw/marks'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'edit-pdf',
  group: 'edit',
  order: 2,
  isDaily: true,
  name: (t) => t('pdfTools.edit-pdf.name', 'Edit PDF'),
  summary: (t) => t('pdfTools.edit-pdf.summary', 'Write, draw, mark and cover on the pages'),
  action: (t) => t('pdfTools.edit-pdf.action', 'Save changes'),
  resultWord: (t) => t('pdfTools.edit-pdf.result', 'edited'),
  features: ['annotate', 'draw', 'highlight', 'redact', 'bearbeiten', 'markieren', 'schwärzen', 'notieren'],
  accept: pdfFiles,
  options: {
    marks: {
      kind: 'byHand',
      value: [] as readonly Mark[],
      label: (t) => t('pdfTools.edit-pdf.marks', 'Marks'),
    },
  },
  async run([file], { name, marks }, progress) {
    const [{ editFile }, { drawMarks }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/drawMarks'),
    ])
    return editFile(file, { name, edit: (document) => drawMarks(document, marks) }, progress)
  },
})
