import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'repair-pdf',
  group: 'optimize',
  order: 2,
  name: (t) => t('pdfTools.repair-pdf.name', 'Repair PDF'),
  summary: (t) => t('pdfTools.repair-pdf.summary', 'Saves what can still be read of a damaged file'),
  action: (t) => t('pdfTools.repair-pdf.action', 'Repair file'),
  resultWord: (t) => t('pdfTools.repair-pdf.result', 'repaired'),
  features: ['damaged', 'broken', 'fix', 'recover', 'kaputt', 'beschädigt', 'retten', 'wiederherstellen'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const [{ openQpdf }, { openPdf, savePdf }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/structure'),
    ])
    const qpdf = await openQpdf([file])
    /** Each reader finds pages that the other one misses, so the better one counts. */
    const attempts: { bytes: Uint8Array; pages: number }[] = []
    let failure: unknown
    const attempt = (source: string) => {
      qpdf.run([source, '--decrypt', '--object-streams=generate', '/out.pdf'])
      const claimed = Number(qpdf.run(['--show-npages', '/out.pdf']))
      const bytes = qpdf.take('/out.pdf')
      // qpdf answers how many pages the file claims: none holds more pages than bytes.
      attempts.push({ bytes, pages: claimed > bytes.length ? 0 : claimed })
    }
    try {
      attempt('/1.pdf')
    } catch (error) {
      if (error instanceof PdfToolFailure && error.reason.code === 'PDF_ENCRYPTED') throw error
      failure = error
    }
    progress(50)
    try {
      const document = await openPdf(new Uint8Array(await file.arrayBuffer()))
      if (!document.isEncrypted && document.getPageCount()) {
        qpdf.write('/read.pdf', await savePdf(document))
        attempt('/read.pdf')
      }
    } catch (error) {
      failure ??= error
    }
    const [best] = attempts.filter(({ pages }) => pages > 0).sort((a, b) => b.pages - a.pages)
    if (best) return pdfOutput(best.bytes, name, { pages: best.pages })
    throw new PdfToolFailure(
      'FILE_CORRUPTED',
      failure instanceof Error ? failure.message : 'No page is left',
      {
        file: file.name,
        isEndMissing: !(await file.slice(-2048).text()).includes('%%EOF'),
      },
    )
  },
})
