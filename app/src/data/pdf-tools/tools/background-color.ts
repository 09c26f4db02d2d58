/*
 * Tints chosen pages with one color, as if they were printed on colored paper. run converts the
 * picked color with colorOf and lets editPages apply blendPages to the range. The Multiply mode
 * makes this work on top of the content: white takes on the color, while black stays black.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

/** The colours of script revisions, in the order in which productions use them. */
const papers = ['#cfe8fc', '#fbd3e0', '#fdf3b0', '#d3efcf', '#f2d88a', '#f3e3c3', '#fbc9b5']

export default pdfTool({
  slug: 'background-color',
  group: 'edit',
  order: 12,
  name: (t) => t('pdfTools.background-color.name', 'PDF Background Color'),
  summary: (t) =>
    t('pdfTools.background-color.summary', 'As if printed on colored paper, for script revisions'),
  action: (t) => t('pdfTools.background-color.action', 'Color pages'),
  resultWord: (t) => t('pdfTools.background-color.result', 'colored'),
  features: ['paper', 'revision', 'blue pages', 'Hintergrund', 'Papierfarbe', 'farbige Seiten'],
  accept: pdfFiles,
  options: {
    color: {
      kind: 'color',
      value: papers[0] ?? '',
      palette: papers,
      // This key also labels the color of the stamp and watermark tools, so a new wording changes
      // all of them.
      label: (t) => t('pdfTools.watermark.color', 'Color'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range, color }, progress) {
    const [{ editPages }, { blendPages }, { colorOf }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/blendPages'),
      import('../draw/embedContent'),
    ])
    // Over the page, not below it: scans and many programs paint their own white.
    const edit = { mode: 'Multiply', color: colorOf(color) } as const
    // The spread hands on whatever arguments editPages gives to the callback, in their order.
    // blendPages must therefore take its own settings last.
    return editPages(file, { name, range, edit: (...pages) => blendPages(...pages, edit) }, progress)
  },
})
