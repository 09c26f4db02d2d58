/*
 * Turns a JSON file into a readable PDF in three steps: parse the text, let jsonToParts make parts
 * of the value, and let partsToPdf set them.
 */
import { pdfTool } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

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
    const [{ readTextFile }, { jsonToParts }, { partsToPdf }] = await Promise.all([
      import('@/shared/utils/io/readTextFile'),
      import('../texts/jsonToParts'),
      import('../texts/partsToPdf'),
    ])
    // Any valid JSON may come out, also a bare number or null, so the type stays unknown until
    // jsonToParts looks at it.
    let value: unknown
    try {
      // An empty file fails here too, because JSON.parse rejects an empty string.
      value = JSON.parse(await readTextFile(file))
    } catch {
      throw new PdfToolFailure('PDF_MALFORMED', 'This is no JSON', { file: file.name })
    }
    return partsToPdf(jsonToParts(value), { name, fontSize: 10 }, progress)
  },
})
