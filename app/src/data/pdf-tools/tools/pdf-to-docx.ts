import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'pdf-to-docx',
  group: 'fromPdf',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.pdf-to-docx.name', 'PDF to Word'),
  summary: (t) => t('pdfTools.pdf-to-docx.summary', 'Text, tables and pictures that can be changed again'),
  action: (t) => t('pdfTools.pdf-to-docx.action', 'Convert to Word'),
  resultWord: () => '',
  successMessage: (t) => t('pdfTools.pdf-to-docx.success', 'PDF converted to Word document!'),
  features: ['docx', 'doc', 'text', 'edit', 'editable', 'Dokument', 'bearbeiten', 'Text ändern'],
  accept: pdfFiles,
  options: {},
  prepare: () => import('../export/pdfToDocument'),
  async run([file], { name }, progress) {
    progress(0, 'Processing PDF...')
    const [{ pdfToDocument }, { officeOutput }] = await Promise.all([
      import('../export/pdfToDocument'),
      import('../export/officeOutput'),
    ])
    const { document, ...facts } = await pdfToDocument(file, progress)
    return officeOutput(document, name, 'docx', facts)
  },
})
