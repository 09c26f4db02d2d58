/*
 * Removes pages by building the file from those that remain. run hands rearrangeFile a function
 * that turns the page count into the list of pages to keep.
 */
import { pagesBeside } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'delete-pages',
  group: 'organize',
  order: 5,
  name: (t) => t('pdfTools.delete-pages.name', 'Delete Pages'),
  summary: (t) => t('pdfTools.delete-pages.summary', 'Pages go, and nothing of them stays in the file'),
  action: (t) => t('pdfTools.delete-pages.action', 'Delete pages'),
  resultWord: (t) => t('pdfTools.delete-pages.result', 'shortened'),
  features: ['remove pages', 'leave out', 'entfernen', 'weglassen', 'rauswerfen'],
  accept: pdfFiles,
  options: {
    range: {
      kind: 'pages',
      value: '',
      isNeeded: true,
      isRemoval: true,
      label: (t) => t('pdfTools.delete-pages.pages', 'Pages to delete'),
    },
  },
  async run([file], { name, range }, progress) {
    const { rearrangeFile } = await import('../qpdf/arrangePages')
    // The range names what goes, but rearrangeFile wants what stays. With 5 pages and "2-3" that
    // is 1, 4 and 5. The count is known only once the file is open, hence the function.
    return rearrangeFile(file, (count) => pagesBeside(range, count), name, progress)
  },
})
