/*
 * Turns chosen pages of one PDF by a quarter, a half or three quarters of a circle. The options
 * give the angle as text and the pages as a range; run opens the file with qpdf, checks the range
 * against the page count and lets qpdf write the result.
 */
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'rotate-pdf',
  group: 'organize',
  order: 6,
  name: (t) => t('pdfTools.rotate-pdf.name', 'Rotate PDF'),
  summary: (t) => t('pdfTools.rotate-pdf.summary', 'Turn pages that lie on their side'),
  action: (t) => t('pdfTools.rotate-pdf.action', 'Rotate pages'),
  resultWord: (t) => t('pdfTools.rotate-pdf.result', 'rotated'),
  features: ['turn', 'landscape', 'portrait', 'sideways', 'drehen', 'Querformat', 'Hochformat'],
  accept: pdfFiles,
  options: {
    angle: {
      kind: 'choice',
      value: '90',
      label: (t) => t('pdfTools.rotate-pdf.angle', 'Direction'),
      choices: [
        { value: '270', label: (t) => t('pdfTools.rotate-pdf.left', 'Left') },
        { value: '180', label: (t) => t('pdfTools.rotate-pdf.half', 'Upside down') },
        { value: '90', label: (t) => t('pdfTools.rotate-pdf.right', 'Right') },
      ],
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, angle, range }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    const count = Number(qpdf.run(['--show-npages', '/1.pdf']))
    // An empty range stands for the whole file: with 5 pages it becomes "1-5". The count has to be
    // read first, as both this default and the parsing need it.
    const pages = parsePageRange(range || `1-${count}`, count)
    if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    // The plus sign adds the angle to the turn a page already has, so a page stored at 90 and
    // turned by 270 ends at 0. Without it, qpdf would set the angle outright.
    qpdf.run(['/1.pdf', `--rotate=+${angle}:${pages.join(',')}`, '/out.pdf'], progress)
    return pdfOutput(qpdf.take('/out.pdf'), name, { pages: count })
  },
})
