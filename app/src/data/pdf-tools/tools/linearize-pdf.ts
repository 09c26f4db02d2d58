/*
 * Rewrites one PDF with qpdf so that its first page can be shown while the rest still loads. The
 * finished bytes are then opened once more, only to learn the number of pages.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'linearize-pdf',
  group: 'optimize',
  order: 3,
  name: (t) => t('pdfTools.linearize-pdf.name', 'Linearize PDF'),
  summary: (t) =>
    t('pdfTools.linearize-pdf.summary', 'Shows the first page on the web before all has loaded'),
  action: (t) => t('pdfTools.linearize-pdf.action', 'Linearize file'),
  resultWord: (t) => t('pdfTools.linearize-pdf.result', 'for the web'),
  features: ['fast web view', 'online', 'website', 'schnelle Webanzeige', 'Internet', 'linearisieren'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const [{ openQpdf }, { openLazily }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/openLazily'),
    ])
    const qpdf = await openQpdf([file])
    qpdf.run(['/1.pdf', '--linearize', '/out.pdf'], progress)
    const bytes = qpdf.take('/out.pdf')
    // The root of the page tree holds the total in Count, so one look there is enough and the
    // pages needn't be walked.
    return pdfOutput(bytes, name, { pages: openLazily(bytes).catalog.Pages().Count().asNumber() })
  },
})
