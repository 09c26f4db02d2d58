import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'reverse-pages',
  group: 'organize',
  order: 7,
  name: (t) => t('pdfTools.reverse-pages.name', 'Reverse Pages'),
  summary: (t) => t('pdfTools.reverse-pages.summary', 'The last page comes first'),
  action: (t) => t('pdfTools.reverse-pages.action', 'Reverse pages'),
  resultWord: (t) => t('pdfTools.reverse-pages.result', 'reversed'),
  features: ['backwards', 'order', 'umdrehen', 'rückwärts', 'Reihenfolge'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const { rearrangeFile } = await import('../qpdf/arrangePages')
    return rearrangeFile(file, (count) => parsePageRange(`1-${count}`, count).reverse(), name, progress)
  },
})
