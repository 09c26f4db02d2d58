import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'
import { paperOf, paperOption } from '../sheets/paperSizes'

export default pdfTool({
  slug: 'posterize-pdf',
  group: 'organize',
  order: 15,
  name: (t) => t('pdfTools.posterize-pdf.name', 'Posterize PDF'),
  summary: (t) => t('pdfTools.posterize-pdf.summary', 'Spreads a page over several sheets to glue together'),
  action: (t) => t('pdfTools.posterize-pdf.action', 'Make a poster'),
  resultWord: (t) => t('pdfTools.posterize-pdf.result', 'poster'),
  features: ['poster', 'large print', 'tiles', 'Plakat', 'vergrößern', 'mehrere Blätter'],
  accept: pdfFiles,
  options: {
    columns: {
      kind: 'number',
      value: 2,
      min: 1,
      max: 10,
      label: (t) => t('pdfTools.posterize-pdf.across', 'Sheets across'),
    },
    rows: {
      kind: 'number',
      value: 2,
      min: 1,
      max: 10,
      label: (t) => t('pdfTools.posterize-pdf.down', 'Sheets down'),
    },
    paper: paperOption,
    overlap: {
      kind: 'number',
      value: 10,
      min: 0,
      max: 50,
      unit: () => 'mm',
      label: (t) => t('pdfTools.posterize-pdf.overlap', 'Overlap for gluing'),
    },
  },
  async run([file], { name, columns: across, rows: down, paper, overlap }, progress) {
    const [{ editFile }, { layOnSheets }, { toPoints }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/layOnSheets'),
      import('../sheets/paperSizes'),
    ])
    const columns = Math.round(across)
    const rows = Math.round(down)
    const [short, long] = paperOf(paper)
    const edge = toPoints(overlap)
    const edit = (document: PDFDocument) =>
      layOnSheets(document, (pages) => {
        for (const page of pages) {
          const layouts = [
            [short, long],
            [long, short],
          ].map(([width = 0, height = 0]) => {
            const wide = columns * width - (columns - 1) * edge
            const high = rows * height - (rows - 1) * edge
            return { width, height, wide, high, scale: Math.min(wide / page.width, high / page.height) }
          })
          const best = layouts.reduce((a, b) => (b.scale > a.scale ? b : a))
          const { width, height, wide, high, scale } = best
          const left = (wide - page.width * scale) / 2
          const bottom = (high - page.height * scale) / 2
          for (let row = 0; row < rows; row++) {
            for (let column = 0; column < columns; column++) {
              page.draw(
                document.addPage([width, height]),
                left - column * (width - edge),
                bottom - (rows - 1 - row) * (height - edge),
                scale,
              )
            }
          }
        }
      })
    return editFile(file, { name, isFlat: true, keepsStickyNotes: true, edit }, progress)
  },
})
