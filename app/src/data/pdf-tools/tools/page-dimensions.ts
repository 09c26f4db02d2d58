import { pdfFiles, pdfTool } from '../pdfTool'
import { tableOutput } from '../toolOutput'

export default pdfTool({
  slug: 'page-dimensions',
  group: 'metadata',
  order: 7,
  name: (t) => t('pdfTools.page-dimensions.name', 'Page Dimensions'),
  summary: (t) =>
    t('pdfTools.page-dimensions.summary', 'How large each page is, and how it is cropped and turned'),
  action: (t) => t('pdfTools.page-dimensions.action', 'Measure pages'),
  resultWord: (t) => t('pdfTools.page-dimensions.result', 'dimensions'),
  features: ['size', 'format', 'A4', 'millimetres', 'Seitengröße', 'Format', 'Maße'],
  accept: pdfFiles,
  gives: 'other',
  options: {},
  async run([file], { name }) {
    const [{ readFile }, { turnOf, uprightSize }, { nameOfSize, toMillimetres }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/uprightPage'),
      import('../sheets/paperSizes'),
    ])
    const document = await readFile(file)
    const rows = document.getPages().map((page, index) => {
      const { width, height } = uprightSize(page)
      const whole = page.getMediaBox()
      const isCropped = Math.abs(whole.width * whole.height - width * height) > 1
      return [
        String(index + 1),
        `${toMillimetres(width)} × ${toMillimetres(height)} mm`,
        nameOfSize(width, height),
        isCropped ? `${toMillimetres(whole.width)} × ${toMillimetres(whole.height)} mm` : '',
        turnOf(page) ? `${turnOf(page)}°` : '',
      ]
    })
    return tableOutput([['Page', 'Size', 'Format', 'Uncropped', 'Turned'], ...rows], name)
  },
})
