import { pdfFiles, pdfTool } from '../pdfTool'
import { filesOutput } from '../toolOutput'

export default pdfTool({
  slug: 'pdf-to-json',
  group: 'fromPdf',
  order: 11,
  name: (t) => t('pdfTools.pdf-to-json.name', 'PDF to JSON'),
  summary: (t) => t('pdfTools.pdf-to-json.summary', 'Text, page sizes and bookmarks, for other programs'),
  action: (t) => t('pdfTools.pdf-to-json.action', 'Make JSON file'),
  resultWord: (t) => t('pdfTools.pdf-to-json.result', 'text'),
  features: ['data', 'text', 'script', 'Daten', 'Programm'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const { describePdf } = await import('../pdfium/describePdf')
    const text = JSON.stringify(await describePdf(file, progress), null, 2)
    return filesOutput(new Map([[`${name}.json`, new TextEncoder().encode(text)]]), name)
  },
})
