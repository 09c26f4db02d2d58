import { pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'json-to-pdf',
  group: 'toPdf',
  order: 18,
  name: (t) => t('pdfTools.json-to-pdf.name', 'JSON to PDF'),
  summary: (t) => t('pdfTools.json-to-pdf.summary', 'Data of other programs as a list to read'),
  action: (t) => t('pdfTools.makePdf', 'Make PDF'),
  resultWord: (t) => t('pdfTools.asPdf', 'as PDF'),
  features: ['data', 'list', 'Daten', 'Liste'],
  accept: '.json,application/json',
  options: {},
  async run([file], { name }, progress) {
    const [{ readText }, { jsonToParts }, { makeDocument }] = await Promise.all([
      import('../texts/readText'),
      import('../texts/jsonToParts'),
      import('@/data/pdf/makeDocument'),
    ])
    let value: unknown
    try {
      value = JSON.parse(await readText(file))
    } catch {
      throw new PdfToolFailure('PDF_MALFORMED', 'This is no JSON', { file: file.name })
    }
    const data = { parts: jsonToParts(value), fontSize: 10, title: name }
    const pdf = await makeDocument('plainText', 'en', data, { onProgress: (done) => progress(done * 100) })
    return pdfOutput(new Uint8Array(await pdf.arrayBuffer()), name)
  },
})
