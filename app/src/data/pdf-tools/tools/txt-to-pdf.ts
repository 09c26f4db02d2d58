import { pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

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
    const [{ readText }, { makeDocument }] = await Promise.all([
      import('../texts/readText'),
      import('@/data/pdf/makeDocument'),
    ])
    const parts = (await readText(file)).split('\f')
    const onProgress = (done: number) => progress(done * 100)
    const pdf = await makeDocument('plainText', 'en', { parts, fontSize, title: name }, { onProgress })
    return pdfOutput(new Uint8Array(await pdf.arrayBuffer()), name)
  },
})
