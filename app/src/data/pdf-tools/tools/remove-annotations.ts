import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'remove-annotations',
  group: 'edit',
  order: 12,
  name: (t) => t('pdfTools.remove-annotations.name', 'Remove Annotations'),
  summary: (t) =>
    t('pdfTools.remove-annotations.summary', 'Notes, marks and drawings go; links and forms stay'),
  action: (t) => t('pdfTools.remove-annotations.action', 'Remove annotations'),
  resultWord: (t) => t('pdfTools.remove-annotations.result', 'without notes'),
  features: ['comments', 'notes', 'highlights', 'Kommentare', 'Notizen', 'Markierungen', 'Anmerkungen'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const [{ editFile }, { keepAnnotations }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../metadata/cleanDocument'),
    ])
    return editFile(
      file,
      { name, edit: (document) => keepAnnotations(document, ['Link', 'Widget']) },
      progress,
    )
  },
})
