/*
 * Places pages of several PDFs in a grid on new sheets. It works in two passes: joinFiles makes
 * one document of the picked pages, then editFile opens that document and fillSheets lays it out.
 * Each pass reports half of the progress.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { paperOf, paperOption } from '../sheets/paperSizes'

export default pdfTool({
  slug: 'grid-combine',
  group: 'organize',
  order: 13,
  name: (t) => t('pdfTools.grid-combine.name', 'Grid Combine'),
  summary: (t) => t('pdfTools.grid-combine.summary', 'Pages of several files side by side on one sheet'),
  action: (t) => t('pdfTools.grid-combine.action', 'Combine in a grid'),
  resultWord: (t) => t('pdfTools.grid-combine.result', 'grid'),
  features: ['side by side', 'contact sheet', 'Raster', 'nebeneinander', 'Übersicht'],
  accept: pdfFiles,
  maxFiles: 100,
  picksPages: true,
  options: {
    columns: {
      kind: 'number',
      value: 2,
      min: 1,
      max: 10,
      label: (t) => t('pdfTools.columns', 'Columns'),
    },
    rows: { kind: 'number', value: 2, min: 1, max: 10, label: (t) => t('pdfTools.rows', 'Rows') },
    paper: { ...paperOption, hint: (t) => t('pdfTools.noLinks', 'Links don’t work on the new pages.') },
    hasFrames: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.frames', 'A line around each page'),
    },
  },
  async run(files, { name, pages, columns, rows, paper, hasFrames }, progress) {
    const [{ editFile }, { joinFiles }, { fillSheets }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../qpdf/joinFiles'),
      import('../sheets/fillSheets'),
    ])
    // The first pass covers 0 to 50, so its own 80 percent shows as 40.
    const joined = await joinFiles(files, { pages, hasTitles: true }, (percent) => progress(percent / 2))
    const sheets = {
      grids: [{ columns: Math.round(columns), rows: Math.round(rows) }],
      paper: paperOf(paper),
      hasFrames,
    }
    return editFile(
      new File([joined.bytes as Uint8Array<ArrayBuffer>], `${name}.pdf`),
      { name, isFlat: true, keepsStickyNotes: true, edit: (document) => fillSheets(document, sheets) },
      (percent) => progress(50 + percent / 2),
    )
  },
})
