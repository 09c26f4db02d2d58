/*
 * Gives the pages of a PDF one paper size, scaling the content to fit and centering it. For each
 * page, edit works out the new width and height and a matrix, and movePages applies them. The
 * direction is judged by how the page is seen, while the sizes are set on the unturned page, so
 * rotation has to be reckoned in between.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'
import { paperOf, paperOption } from '../sheets/paperSizes'

export default pdfTool({
  slug: 'fix-page-size',
  group: 'organize',
  order: 11,
  name: (t) => t('pdfTools.fix-page-size.name', 'Fix Page Size'),
  summary: (t) =>
    t('pdfTools.fix-page-size.summary', 'All pages get the same size, with all that is on them'),
  action: (t) => t('pdfTools.fix-page-size.action', 'Fix page size'),
  resultWord: (t) => t('pdfTools.fix-page-size.result', 'same size'),
  features: ['resize', 'scale', 'A4', 'Letter', 'Seitengröße', 'skalieren', 'Format angleichen'],
  accept: pdfFiles,
  options: {
    paper: paperOption,
    direction: {
      kind: 'choice',
      value: 'auto',
      label: (t) => t('pdfTools.fix-page-size.direction', 'Direction'),
      choices: [
        { value: 'auto', label: (t) => t('pdfTools.fix-page-size.auto', 'As it lies') },
        { value: 'portrait', label: (t) => t('pdfTools.fix-page-size.portrait', 'Portrait') },
        { value: 'landscape', label: (t) => t('pdfTools.fix-page-size.landscape', 'Landscape') },
      ],
    },
  },
  async run([file], { name, paper, direction }, progress) {
    const [{ editFile }, { movePages }, { turnOf, uprightSize }, { PDFName }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../sheets/movePages'),
      import('../draw/uprightPage'),
      import('@cantoo/pdf-lib'),
    ])
    const [short, long] = paperOf(paper)
    const edit = (document: PDFDocument) =>
      movePages(document, (page) => {
        // UserUnit multiplies the page's units. Left in place, a value of 2 would show the new
        // page at twice the chosen size.
        page.node.delete(PDFName.of('UserUnit'))
        const seen = uprightSize(page)
        // In auto mode a square page counts as portrait, because only a greater width makes it
        // wide.
        const isWide = direction === 'auto' ? seen.width > seen.height : direction === 'landscape'
        // The page itself lies on its side where people see it turned.
        const isLying = isWide !== (turnOf(page) % 180 !== 0)
        const [width, height] = isLying ? [long, short] : [short, long]
        const box = page.getCropBox()
        // The smaller ratio lets the whole crop box fit. A box of 300 by 200 on paper of 600 by
        // 800 gives min(2, 4) = 2.
        const scale = Math.min(width / box.width, height / box.height)
        // Half the spare space, less the scaled origin of the box. In that example with box.x =
        // 10, left is 0 - 20 = -20; with box.y = 0, bottom is (800 - 400) / 2 = 200.
        const left = (width - box.width * scale) / 2 - box.x * scale
        const bottom = (height - box.height * scale) / 2 - box.y * scale
        return { matrix: [scale, 0, 0, scale, left, bottom], width, height }
      })
    return editFile(file, { name, edit }, progress)
  },
})
