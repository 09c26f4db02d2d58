import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'pdf-to-excel',
  group: 'fromPdf',
  order: 2,
  name: (t) => t('pdfTools.pdf-to-excel.name', 'PDF to Excel'),
  summary: (t) =>
    t('pdfTools.pdf-to-excel.summary', 'Each page’s tables on a sheet, with numbers that add up'),
  action: (t) => t('pdfTools.pdf-to-excel.action', 'Convert to Excel'),
  resultWord: () => '',
  successMessage: (t) => t('pdfTools.pdf-to-excel.success', 'PDF converted to Excel spreadsheet!'),
  features: ['xlsx', 'xls', 'spreadsheet', 'table', 'budget', 'Tabelle', 'Arbeitsmappe', 'Kalkulation'],
  accept: pdfFiles,
  options: {},
  prepare: () => import('../export/pdfToWorkbook'),
  async run([file], { name }, progress) {
    progress(0, 'Processing PDF...')
    const [{ pdfToWorkbook }, { officeOutput }] = await Promise.all([
      import('../export/pdfToWorkbook'),
      import('../export/officeOutput'),
    ])
    const { workbook, ...facts } = await pdfToWorkbook(file, progress)
    return officeOutput(workbook, name, 'xlsx', facts)
  },
})
