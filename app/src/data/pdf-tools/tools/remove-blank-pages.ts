import { pagesBeside } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'remove-blank-pages',
  group: 'organize',
  order: 16,
  name: (t) => t('pdfTools.remove-blank-pages.name', 'Remove Blank Pages'),
  summary: (t) =>
    t('pdfTools.remove-blank-pages.summary', 'Finds the empty backs of a scan and takes them out'),
  action: (t) => t('pdfTools.remove-blank-pages.action', 'Remove blank pages'),
  resultWord: (t) => t('pdfTools.remove-blank-pages.result', 'without blank pages'),
  features: ['empty pages', 'scan', 'leere Seiten', 'weiße Seiten', 'Rückseiten'],
  accept: pdfFiles,
  isByHand: true,
  options: {
    range: {
      kind: 'pages',
      value: '',
      isNeeded: true,
      isRemoval: true,
      label: (t) => t('pdfTools.remove-blank-pages.pages', 'Blank pages'),
      hint: (t) =>
        t(
          'pdfTools.remove-blank-pages.hint',
          'Blank pages that were found stand here. Tap a page to keep it or to take it out.',
        ),
    },
  },
  async run([file], { name, range }, progress) {
    const { rearrangeFile } = await import('../qpdf/arrangePages')
    return rearrangeFile(file, (count) => pagesBeside(range, count), name, progress)
  },
})
