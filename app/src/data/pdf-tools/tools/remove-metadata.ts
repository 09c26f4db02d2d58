import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'remove-metadata',
  group: 'metadata',
  order: 3,
  name: (t) => t('pdfTools.remove-metadata.name', 'Remove Metadata'),
  summary: (t) =>
    t('pdfTools.remove-metadata.summary', 'Author, program and dates go, also from photos within'),
  action: (t) => t('pdfTools.remove-metadata.action', 'Remove metadata'),
  resultWord: (t) => t('pdfTools.remove-metadata.result', 'without metadata'),
  features: [
    'author',
    'anonymous',
    'privacy',
    'properties',
    'Autor',
    'anonym',
    'Eigenschaften',
    'Datenschutz',
  ],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const [{ editFile }, { removeProperties }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../metadata/properties'),
    ])
    return editFile(file, { name, edit: removeProperties }, progress)
  },
})
