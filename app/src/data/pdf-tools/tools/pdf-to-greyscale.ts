import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'pdf-to-greyscale',
  group: 'edit',
  order: 15,
  name: (t) => t('pdfTools.pdf-to-greyscale.name', 'PDF to Greyscale'),
  summary: (t) => t('pdfTools.pdf-to-greyscale.summary', 'Without color, for printing in black'),
  action: (t) => t('pdfTools.pdf-to-greyscale.action', 'Make it gray'),
  resultWord: (t) => t('pdfTools.pdf-to-greyscale.result', 'gray'),
  features: ['grayscale', 'black and white', 'Graustufen', 'schwarzweiß', 'ohne Farbe'],
  accept: pdfFiles,
  options: {
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range }, progress) {
    const [{ editPages }, { blendPages }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/blendPages'),
    ])
    const blend = { mode: 'Saturation', color: { red: 0.5, green: 0.5, blue: 0.5 } } as const
    // Notes and fields lie above the page: they would keep their colors.
    const edit = { name, range, isFlat: true, keepsStickyNotes: true }
    return editPages(file, { ...edit, edit: (...pages) => blendPages(...pages, blend) }, progress)
  },
})
