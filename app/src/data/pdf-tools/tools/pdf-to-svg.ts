import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { filesOutput, PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'pdf-to-svg',
  group: 'fromPdf',
  order: 9,
  name: (t) => t('pdfTools.pdf-to-svg.name', 'PDF to SVG'),
  summary: (t) => t('pdfTools.pdf-to-svg.summary', 'Each page as shapes that drawing programs can change'),
  action: (t) => t('pdfTools.pdf-to-svg.action', 'Make drawings'),
  resultWord: (t) => t('pdfTools.pageWord', 'page'),
  features: ['vector', 'drawing', 'logo', 'plan', 'Vektor', 'Zeichnung'],
  accept: pdfFiles,
  options: { range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') } },
  async run([file], { name, range }, progress) {
    const [{ openPdfium }, { pageToSvg }, { withNotesDrawn }] = await Promise.all([
      import('../pdfium/openPdfium'),
      import('../pdfium/pageToSvg'),
      import('../draw/withNotesDrawn'),
    ])
    const pdfium = await openPdfium(await withNotesDrawn(file))
    const { pageCount } = pdfium
    const pages = parsePageRange(range.trim() || `1-${pageCount}`, pageCount)
    if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    const digits = String(pageCount).length
    const drawings = new Map<string, Uint8Array>()
    for (const number of pages) {
      const svg = await pageToSvg(pdfium, number - 1)
      drawings.set(`${name} ${String(number).padStart(digits, '0')}.svg`, new TextEncoder().encode(svg))
      progress((drawings.size / pages.length) * 100)
    }
    return filesOutput(drawings, name)
  },
})
