/*
 * Makes one PDF out of up to 50 pictures, with recognized text if the switch is on. The files go
 * to scansToPdf in the order given, and its bytes are wrapped as the output.
 */
import { pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'scan-document',
  group: 'toPdf',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.scan-document.name', 'Scan Document'),
  summary: (t) => t('pdfTools.scan-document.summary', 'Paper before the camera becomes a PDF'),
  action: (t) => t('pdfTools.scan-document.action', 'Save PDF'),
  resultWord: (t) => t('pdfTools.scan-document.result', 'scan'),
  features: [
    'scanner',
    'camera',
    'photo',
    'paper',
    'scannen',
    'Kamera',
    'Lieferschein',
    'Papier',
    'einscannen',
  ],
  accept: 'image/*,.heic,.heif',
  maxFiles: 50,
  options: {
    searchable: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.scan-document.searchable', 'Searchable PDF'),
    },
  },
  async run(files, { name, searchable }, progress) {
    const { scansToPdf } = await import('../recognition/scansToPdf')
    // The page count is taken from the number of files and not read from the PDF: 3 pictures are
    // reported as 3 pages.
    return pdfOutput(await scansToPdf(files, searchable, progress), name, { pages: files.length })
  },
})
