/*
 * Inserts a run of empty pages at one spot in a PDF. The options give a place, a page number that
 * counts only for "after", and a number of copies. run turns place and page into a single
 * insertion index and passes an edit callback to editFile, together with the file and the progress
 * callback.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'add-blank-page',
  group: 'organize',
  order: 9,
  name: (t) => t('pdfTools.add-blank-page.name', 'Add Blank Page'),
  summary: (t) => t('pdfTools.add-blank-page.summary', 'Puts empty pages where you want them'),
  action: (t) => t('pdfTools.add-blank-page.action', 'Add pages'),
  resultWord: (t) => t('pdfTools.add-blank-page.result', 'with blank pages'),
  features: ['empty page', 'insert', 'white', 'leere Seite', 'einfügen', 'weiß'],
  accept: pdfFiles,
  options: {
    place: {
      kind: 'choice',
      value: 'end',
      label: (t) => t('pdfTools.add-blank-page.place', 'Where'),
      choices: [
        { value: 'start', label: (t) => t('pdfTools.add-blank-page.start', 'In front') },
        { value: 'after', label: (t) => t('pdfTools.add-blank-page.after', 'After a page') },
        { value: 'end', label: (t) => t('pdfTools.add-blank-page.end', 'At the end') },
      ],
    },
    page: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 100_000,
      label: (t) => t('pdfTools.add-blank-page.page', 'Page'),
      isShown: ({ place }) => place === 'after',
    },
    count: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 100,
      label: (t) => t('pdfTools.add-blank-page.count', 'How many'),
    },
  },
  async run([file], { name, place, page, count }, progress) {
    const [{ editFile }, { uprightSize }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/uprightPage'),
    ])
    const edit = (document: PDFDocument) => {
      const all = document.getPageCount()
      // insertPage counts from zero, so the one-based page number already names the spot behind
      // that page: page 3 gives index 3, the fourth place. A number past the end is cut to the
      // page count, so page 50 of 10 appends at index 10.
      const index = place === 'start' ? 0 : place === 'end' ? all : Math.min(all, Math.round(page))
      // The new page is as large as the one before it.
      const { width, height } = uprightSize(document.getPage(Math.max(0, index - 1)))
      // The index can stay fixed, because each insertion pushes the earlier blank pages back and
      // they are all alike.
      for (let added = 0; added < Math.round(count); added++) document.insertPage(index, [width, height])
    }
    return editFile(file, { name, edit }, progress)
  },
})
