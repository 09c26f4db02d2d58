/*
 * Lays all pages of a PDF below each other on one new sheet. layOnSheets hands the pages to a
 * callback, which measures them, adds a sheet of the widest width and the summed height, and draws
 * each page from the top down. If the sheet would grow past the limit, one scale shrinks
 * everything alike.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'

/** The longest page in points that a PDF may have. */
const longest = 14_400

export default pdfTool({
  slug: 'combine-single-page',
  group: 'organize',
  order: 14,
  name: (t) => t('pdfTools.combine-single-page.name', 'Combine to Single Page'),
  summary: (t) => t('pdfTools.combine-single-page.summary', 'All pages below each other on one long page'),
  action: (t) => t('pdfTools.combine-single-page.action', 'Make one page'),
  resultWord: (t) => t('pdfTools.combine-single-page.result', 'one page'),
  features: ['long page', 'scroll', 'continuous', 'eine lange Seite', 'untereinander'],
  accept: pdfFiles,
  options: {
    gap: {
      kind: 'number',
      value: 0,
      min: 0,
      max: 200,
      unit: () => 'mm',
      label: (t) => t('pdfTools.combine-single-page.gap', 'Space between pages'),
      hint: (t) => t('pdfTools.noLinks', 'Links don’t work on the new pages.'),
    },
  },
  async run([file], { name, gap }, progress) {
    const [{ editFile }, { layOnSheets }, { toPoints }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/layOnSheets'),
      import('../sheets/paperSizes'),
    ])
    const space = toPoints(gap)
    const edit = (document: PDFDocument) =>
      layOnSheets(document, (pages) => {
        const wide = Math.max(...pages.map(({ width }) => width))
        // The sum starts at minus one gap because each page adds one, the last included. Two pages
        // of 800 points with a gap of 10 give -10 + 810 + 810 = 1610.
        const high = pages.reduce((sum, { height }) => sum + height + space, -space)
        // Never enlarges. Thirty pages of 800 points without a gap are 24,000 high, so the scale
        // is 14,400 / 24,000 = 0.6.
        const scale = Math.min(1, longest / high, longest / wide)
        const sheet = document.addPage([wide * scale, high * scale])
        // Counted in unscaled points from the lower edge, as y grows upward in a PDF. Each page's
        // height is therefore taken off before it is drawn, and the gap after.
        let top = high
        for (const page of pages) {
          top -= page.height
          // Centers narrower pages: one of 400 points on a sheet of 600 starts at 100. The scale
          // is applied only here, to position and size together.
          page.draw(sheet, ((wide - page.width) / 2) * scale, top * scale, scale)
          top -= space
        }
      })
    return editFile(file, { name, isFlat: true, keepsStickyNotes: true, edit }, progress)
  },
})
