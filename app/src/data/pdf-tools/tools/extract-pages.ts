/*
 * Builds a new PDF from the chosen pages of one file, with the page choice worked out while
 * rearrangeFile runs.
 */
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'extract-pages',
  group: 'organize',
  order: 4,
  name: (t) => t('pdfTools.extract-pages.name', 'Extract Pages'),
  summary: (t) => t('pdfTools.extract-pages.summary', 'The chosen pages become a file of their own'),
  action: (t) => t('pdfTools.extract-pages.action', 'Extract pages'),
  resultWord: (t) => t('pdfTools.extract-pages.result', 'pages'),
  features: ['take out', 'single page', 'herausnehmen', 'entnehmen', 'einzelne Seite'],
  accept: pdfFiles,
  options: {
    range: { kind: 'pages', value: '', isNeeded: true, label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range }, progress) {
    const { rearrangeFile } = await import('../qpdf/arrangePages')
    // The range is typed text that can only be resolved against the number of pages, so
    // rearrangeFile gets a function and calls it with the count.
    return rearrangeFile(file, (count) => parsePageRange(range, count), name, progress)
  },
})
