import { pdfFiles, pdfTool, stemOf } from '../pdfTool'
import { pdfsOutput } from '../toolOutput'

export default pdfTool({
  slug: 'pdf-to-zip',
  group: 'fromPdf',
  order: 10,
  name: (t) => t('pdfTools.pdf-to-zip.name', 'PDF to ZIP'),
  summary: (t) => t('pdfTools.pdf-to-zip.summary', 'Each page becomes a file of its own, all in one archive'),
  action: (t) => t('pdfTools.pdf-to-zip.action', 'Make archive'),
  resultWord: (t) => t('pdfTools.pdf-to-zip.result', 'pages'),
  features: ['archive', 'single pages', 'Archiv', 'einzelne Seiten'],
  accept: pdfFiles,
  gives: 'pdf',
  options: {},
  async run([file], { name }, progress) {
    const [{ openQpdf }, { readSource, splitEvery }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf([file])
    const source = await readSource(qpdf, 0)
    const digits = String(source.pageCount).length
    const parts = await splitEvery(qpdf, source, 1, progress)
    const named = parts.map(({ pages: [page = 1], bytes }) => ({
      name: `${stemOf(file.name)} ${String(page).padStart(digits, '0')}`,
      bytes,
      pages: 1,
    }))
    return pdfsOutput(named, name)
  },
})
