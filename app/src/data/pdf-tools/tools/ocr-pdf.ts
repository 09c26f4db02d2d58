import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'ocr-pdf',
  group: 'fromPdf',
  order: 6,
  name: (t) => t('pdfTools.ocr-pdf.name', 'Recognize Text'),
  summary: (t) =>
    t('pdfTools.ocr-pdf.summary', 'Scanned pages can be searched and copied, German and English'),
  action: (t) => t('pdfTools.ocr-pdf.action', 'Recognize text'),
  resultWord: (t) => t('pdfTools.ocr-pdf.result', 'searchable'),
  features: ['ocr', 'searchable', 'scan', 'Texterkennung', 'durchsuchbar', 'Schrift erkennen'],
  accept: pdfFiles,
  gives: 'pdf',
  options: {},
  async run([file], { name }, progress) {
    const { recognizePdf } = await import('../recognition/recognizePdf')
    const bytes = await recognizePdf(file, progress)
    if (!bytes) throw new PdfToolFailure('HAS_TEXT', 'All pages hold text', { file: file.name })
    return pdfOutput(bytes, name)
  },
})
