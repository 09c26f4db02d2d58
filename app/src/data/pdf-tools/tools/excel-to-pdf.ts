/*
 * Sets up the converter from workbooks to PDF, with one reader for four kinds of content.
 */
import { converter } from '../convert/converter'

/**
 * Gives back the reading function itself rather than a workbook. The import sits inside the call,
 * so the module loads only once a reader is asked for.
 */
const readWorkbook = async () => (await import('../convert/sheets/readWorkbook')).readWorkbook

export default converter({
  slug: 'excel-to-pdf',
  order: 20,
  isDaily: true,
  name: (t) => t('pdfTools.excel-to-pdf.name', 'Excel to PDF'),
  summary: (t) => t('pdfTools.excel-to-pdf.summary', 'Sets the tables of a workbook as a PDF'),
  successMessage: (t) => t('pdfTools.excel-to-pdf.success', 'Excel spreadsheet converted to PDF!'),
  features: ['xlsx', 'xls', 'spreadsheet', 'workbook', 'budget', 'tabelle', 'kalkulation', 'umwandeln'],
  accept:
    '.xlsx,.xlsm,.xltx,.xlsb,.xls,application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  options: {},
  statuses: { reading: 'Analyzing spreadsheet...', converting: 'Converting Excel to PDF...' },
  // Programs also write web pages and plain XML, and name them .xls.
  readers: { xlsx: readWorkbook, xls: readWorkbook, html: readWorkbook, xml: readWorkbook },
})
