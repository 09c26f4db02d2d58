import { pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'txt-to-pdf',
  group: 'toPdf',
  order: 9,
  name: (t) => t('pdfTools.txt-to-pdf.name', 'Text to PDF'),
  summary: (t) => t('pdfTools.txt-to-pdf.summary', 'Plain text becomes pages, line by line'),
  action: (t) => t('pdfTools.makePdf', 'Make PDF'),
  resultWord: (t) => t('pdfTools.asPdf', 'as PDF'),
  features: ['txt', 'notes', 'log', 'Textdatei', 'Notizen'],
  accept: '.txt,.md,.log,.csv,text/plain',
  options: {
    fontSize: {
      kind: 'number',
      value: 11,
      min: 5,
      max: 40,
      unit: () => 'pt',
      label: (t) => t('pdfTools.fontSize', 'Font size'),
    },
  },
  async run([file], { name, fontSize }, progress) {
    const [{ readTextFile }, { partsToPdf }] = await Promise.all([
      import('@/shared/utils/io/readTextFile'),
      import('../texts/partsToPdf'),
    ])
    return partsToPdf((await readTextFile(file)).split('\f'), { name, fontSize }, progress)
  },
})
