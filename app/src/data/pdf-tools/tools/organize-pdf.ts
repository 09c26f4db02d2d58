import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'organize-pdf',
  group: 'organize',
  order: 3,
  isDaily: true,
  name: (t) => t('pdfTools.organize-pdf.name', 'Organize Pages'),
  summary: (t) => t('pdfTools.organize-pdf.summary', 'Put pages in order, turn them, leave some out'),
  action: (t) => t('pdfTools.organize-pdf.action', 'Save pages'),
  resultWord: (t) => t('pdfTools.organize-pdf.result', 'organized'),
  features: ['order', 'sort', 'move pages', 'rearrange', 'sortieren', 'Reihenfolge', 'verschieben', 'ordnen'],
  accept: pdfFiles,
  isByHand: true,
  options: {
    /** "3, 1+90, 2": pages in their new order, with how far each is turned. */
    order: {
      kind: 'text',
      value: '',
      isNeeded: true,
      label: (t) => t('pdfTools.organize-pdf.order', 'Order of the pages'),
    },
  },
  async run([file], { name, order }, progress) {
    const [{ openQpdf }, { arrangePages, readSource }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf([file])
    const source = await readSource(qpdf, 0)
    const wanted = order.split(',').flatMap((part) => {
      const [page = 0, turn = 0] = part.split('+').map(Number)
      return page >= 1 && page <= source.pageCount ? [{ page, turn }] : []
    })
    if (!wanted.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'No page would be left')
    const pages = wanted.map(({ page }) => page)
    let bytes = await arrangePages(qpdf, [{ ...source, pages }], progress)
    const turns = [90, 180, 270].flatMap((angle) => {
      const places = wanted.flatMap(({ turn }, index) => (turn === angle ? [index + 1] : []))
      return places.length ? [`--rotate=+${angle}:${places.join(',')}`] : []
    })
    if (turns.length) {
      qpdf.write('/ordered.pdf', bytes)
      qpdf.run(['/ordered.pdf', ...turns, '/turned.pdf'])
      bytes = qpdf.take('/turned.pdf')
    }
    return pdfOutput(bytes, name, { pages: pages.length })
  },
})
