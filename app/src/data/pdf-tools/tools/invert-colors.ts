/*
 * Inverts the colors of the chosen pages by blending white over them, so no color in the page
 * content has to be rewritten.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'invert-colors',
  group: 'edit',
  order: 14,
  name: (t) => t('pdfTools.invert-colors.name', 'Invert Colors'),
  summary: (t) => t('pdfTools.invert-colors.summary', 'Light on dark, for reading at night'),
  action: (t) => t('pdfTools.invert-colors.action', 'Invert colors'),
  resultWord: (t) => t('pdfTools.invert-colors.result', 'inverted'),
  features: ['dark', 'night', 'negative', 'umkehren', 'dunkel', 'Nacht', 'Negativ'],
  accept: pdfFiles,
  options: {
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range }, progress) {
    const [{ editPages }, { blendPages }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/blendPages'),
    ])
    // Difference gives the distance between the two colors. Against white that is 1 - c in each
    // channel: 0.2 becomes 0.8, and black becomes white.
    const blend = { mode: 'Difference', color: { red: 1, green: 1, blue: 1 } } as const
    // Notes and fields lie above the page: they would keep their colors.
    const edit = { name, range, isFlat: true, keepsStickyNotes: true }
    // The spread hands the document and the chosen pages on to blendPages, with the blend added
    // last.
    return editPages(file, { ...edit, edit: (...pages) => blendPages(...pages, blend) }, progress)
  },
})
