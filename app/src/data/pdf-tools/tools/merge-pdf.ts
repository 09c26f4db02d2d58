/*
 * Joins 2 to 200 PDFs into one in the given order, using the picked pages. joinFiles does the work
 * and also reports page counts and withoutOutline, which go into the output.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'merge-pdf',
  operation: 'mergePDFs',
  group: 'organize',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.merge-pdf.name', 'Merge PDF'),
  summary: (t) => t('pdfTools.merge-pdf.summary', 'Several files become one, in your order'),
  // The number appears on the button only from two files on, the least this tool accepts.
  action: (t, count) =>
    count > 1
      ? t('pdfTools.merge-pdf.action', 'Merge {count} files', { count })
      : t('pdfTools.merge-pdf.actionEmpty', 'Merge files'),
  resultWord: (t) => t('pdfTools.merge-pdf.result', 'merged'),
  features: ['combine', 'join', 'put together', 'verbinden', 'zusammenfügen', 'zusammenlegen', 'vereinen'],
  accept: pdfFiles,
  minFiles: 2,
  maxFiles: 200,
  picksPages: true,
  options: {
    bookmarks: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.merge-pdf.bookmarks', 'File names as bookmarks'),
    },
  },
  async run(files, { name, pages, bookmarks }, progress) {
    const { joinFiles } = await import('../qpdf/joinFiles')
    const { bytes, counts, withoutOutline } = await joinFiles(
      files,
      { pages, hasTitles: bookmarks },
      progress,
    )
    // The counts are added up to the total for the result: 3, 5 and 2 pages give 10.
    return pdfOutput(bytes, name, { pages: counts.reduce((sum, count) => sum + count, 0), withoutOutline })
  },
})
