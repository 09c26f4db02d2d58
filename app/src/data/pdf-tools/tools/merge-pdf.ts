import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool, stemOf } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'merge-pdf',
  operation: 'mergePDFs',
  group: 'organize',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.merge-pdf.name', 'Merge PDF'),
  summary: (t) => t('pdfTools.merge-pdf.summary', 'Several files become one, in your order'),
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
    const [{ openQpdf }, { arrangePages, readSource }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf(files)
    const sources = []
    for (const [index, file] of files.entries()) {
      const source = await readSource(qpdf, file, index)
      const chosen = parsePageRange(pages[index] || `1-${source.pageCount}`, source.pageCount)
      if (chosen.length)
        sources.push({ ...source, pages: chosen, title: bookmarks ? stemOf(file.name) : undefined })
      progress(((index + 1) / files.length) * 40)
    }
    if (!sources.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of the files has a page')
    const bytes = await arrangePages(qpdf, sources, (percent) => progress(40 + percent * 0.6))
    const unread = sources.flatMap(({ index, structure }) => (structure ? [] : (files[index]?.name ?? [])))
    return pdfOutput(bytes, name, {
      pages: sources.reduce((sum, source) => sum + source.pages.length, 0),
      withoutOutline: unread,
    })
  },
})
