/*
 * Splits double pages into two, side by side or one below the other. run hands editFile a callback
 * that works out which pages are meant and calls halvePage on each of them within the same
 * document.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'divide-pages',
  group: 'organize',
  order: 10,
  name: (t) => t('pdfTools.divide-pages.name', 'Divide Pages'),
  summary: (t) => t('pdfTools.divide-pages.summary', 'Scanned double pages become two pages each'),
  action: (t) => t('pdfTools.divide-pages.action', 'Divide pages'),
  resultWord: (t) => t('pdfTools.divide-pages.result', 'divided'),
  features: ['split in half', 'double page', 'book scan', 'halbieren', 'Doppelseite', 'Buchscan'],
  accept: pdfFiles,
  options: {
    cut: {
      kind: 'choice',
      value: 'beside',
      label: (t) => t('pdfTools.divide-pages.cut', 'The halves lie'),
      choices: [
        { value: 'beside', label: (t) => t('pdfTools.divide-pages.beside', 'Side by side') },
        { value: 'below', label: (t) => t('pdfTools.divide-pages.below', 'Below each other') },
      ],
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, cut, range }, progress) {
    const [{ editFile }, { halvePage }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/halvePage'),
    ])
    const edit = (document: PDFDocument) => {
      const count = document.getPageCount()
      // An empty range stands for every page: with 8 pages it is read as "1-8".
      const pages = parsePageRange(range || `1-${count}`, count)
      // The check sits inside the callback because the page count isn't known earlier.
      if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
      // Works from the back, because each halved page adds one and moves those behind it. For
      // pages 2 and 4, halving 4 first leaves 2 where it was; the other way round, the old page 4
      // would have become 5. halvePage counts from zero, hence the minus one.
      for (const page of pages.reverse()) halvePage(document, page - 1, cut === 'beside')
    }
    return editFile(file, { name, edit }, progress)
  },
})
