import { pdfFiles, pdfTool } from '../pdfTool'
import { paperOf, paperOption } from '../sheets/paperSizes'

const counts = [2, 4, 6, 8, 9, 16]

export default pdfTool({
  slug: 'n-up-pdf',
  group: 'organize',
  order: 12,
  name: (t) => t('pdfTools.n-up-pdf.name', 'N-up PDF'),
  summary: (t) => t('pdfTools.n-up-pdf.summary', 'Several pages on each sheet, to save paper'),
  action: (t) => t('pdfTools.n-up-pdf.action', 'Fill sheets'),
  resultWord: (t) => t('pdfTools.n-up-pdf.result', 'on sheets'),
  features: ['2 pages per sheet', 'handout', 'save paper', 'mehrere Seiten pro Blatt', 'Papier sparen'],
  accept: pdfFiles,
  options: {
    perSheet: {
      kind: 'choice',
      value: '2',
      label: (t) => t('pdfTools.n-up-pdf.perSheet', 'Pages on each sheet'),
      choices: counts.map((count) => ({ value: String(count), label: () => String(count) })),
    },
    paper: { ...paperOption, hint: (t) => t('pdfTools.noLinks', 'Links don’t work on the new pages.') },
    hasFrames: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.frames', 'A line around each page'),
    },
  },
  async run([file], { name, perSheet, paper, hasFrames }, progress) {
    const [{ editFile }, { fillSheets }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/fillSheets'),
    ])
    const count = Number(perSheet)
    const grids = Array.from({ length: count }, (_, index) => index + 1)
      .filter((columns) => count % columns === 0)
      .map((columns) => ({ columns, rows: count / columns }))
    const sheets = { grids, paper: paperOf(paper), hasFrames }
    return editFile(
      file,
      { name, isFlat: true, keepsStickyNotes: true, edit: (document) => fillSheets(document, sheets) },
      progress,
    )
  },
})
