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
    const [{ openQpdf }, { splitEvery }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf([file])
    const { pageCount, parts } = await splitEvery(qpdf, 1, progress)
    const digits = String(pageCount).length
    const named = parts.map(({ pages: [page = 1], pieces }) => ({
      name: `${stemOf(file.name)} ${String(page).padStart(digits, '0')}`,
      pieces,
      pages: 1,
    }))
    return pdfsOutput(named, name)
  },
})
