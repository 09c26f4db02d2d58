/*
 * Cuts one PDF into several, either after a fixed number of pages or by ranges the user writes.
 * The mode decides which of the two other options is shown and which splitter runs. Both splitters
 * give the same shape, a page count and a list of parts, so that checking, naming and output are
 * shared.
 */
import { writePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool, stemOf } from '../pdfTool'
import { PdfToolFailure, pdfsOutput } from '../toolOutput'

export default pdfTool({
  slug: 'split-pdf',
  operation: 'splitPDF',
  group: 'organize',
  order: 2,
  isDaily: true,
  name: (t) => t('pdfTools.split-pdf.name', 'Split PDF'),
  summary: (t) => t('pdfTools.split-pdf.summary', 'One file becomes several'),
  action: (t) => t('pdfTools.split-pdf.action', 'Split file'),
  resultWord: (t) => t('pdfTools.split-pdf.result', 'split'),
  features: ['separate', 'divide', 'cut', 'teilen', 'trennen', 'aufteilen', 'zerlegen'],
  accept: pdfFiles,
  options: {
    mode: {
      kind: 'choice',
      value: 'every',
      label: (t) => t('pdfTools.split-pdf.mode', 'Where'),
      choices: [
        { value: 'every', label: (t) => t('pdfTools.split-pdf.every', 'Every few pages') },
        { value: 'ranges', label: (t) => t('pdfTools.split-pdf.ranges', 'By ranges') },
      ],
    },
    every: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 10_000,
      label: (t) => t('pdfTools.split-pdf.perFile', 'Pages in each file'),
      // Only the option that belongs to the chosen mode is shown, and run reads just that one.
      isShown: ({ mode }) => mode === 'every',
    },
    ranges: {
      kind: 'pages',
      value: '',
      isNeeded: true,
      isList: true,
      label: (t) => t('pdfTools.pages', 'Pages'),
      hint: (t) => t('pdfTools.split-pdf.rangesHint', 'Each range becomes a file: 1-3, 4-8'),
      isShown: ({ mode }) => mode === 'ranges',
    },
  },
  async run([file], { name, mode, every, ranges }, progress) {
    const [{ openQpdf }, { splitByRanges, splitEvery }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf([file])
    // The number is rounded first because a fraction of a page can't be cut: 2.6 becomes 3. Ranges
    // are passed on as text.
    const { pageCount, parts } =
      mode === 'every'
        ? await splitEvery(qpdf, Math.round(every), progress)
        : await splitByRanges(qpdf, ranges, progress)
    if (!parts.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    // The width comes from the whole file and not from the largest page in the parts: with 120
    // pages it is 3, so a label "4-8" becomes "004-008" and sorts before "010-012".
    const digits = String(pageCount).length
    const named = parts.map(({ pages, pieces }) => {
      // All numbers get as many digits, so that they stand in their order everywhere.
      const label = writePageRange(pages).replace(/\d+/g, (page) => page.padStart(digits, '0'))
      return { name: `${stemOf(file.name)} ${label}`, pieces, pages: pages.length }
    })
    return pdfsOutput(named, name)
  },
})
