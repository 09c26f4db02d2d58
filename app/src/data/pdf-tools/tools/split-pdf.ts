import { parsePageRange, writePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool, stemOf } from '../pdfTool'
import { PdfToolFailure, pdfsOutput } from '../toolOutput'

export default pdfTool({
  slug: 'split-pdf',
  operation: 'splitPDF',
  group: 'organize',
  order: 2,
  isDaily: true,
  name: (t) => t('pdfTools.split-pdf.name', 'Split PDF'),
  summary: (t) => t('pdfTools.split-pdf.summary', 'One file becomes several'),
  action: (t) => t('pdfTools.split-pdf.action', 'Split file'),
  resultWord: (t) => t('pdfTools.split-pdf.result', 'split'),
  features: ['separate', 'divide', 'cut', 'teilen', 'trennen', 'aufteilen', 'zerlegen'],
  accept: pdfFiles,
  options: {
    mode: {
      kind: 'choice',
      value: 'every',
      label: (t) => t('pdfTools.split-pdf.mode', 'Where'),
      choices: [
        { value: 'every', label: (t) => t('pdfTools.split-pdf.every', 'Every few pages') },
        { value: 'ranges', label: (t) => t('pdfTools.split-pdf.ranges', 'By ranges') },
      ],
    },
    every: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 10_000,
      label: (t) => t('pdfTools.split-pdf.perFile', 'Pages in each file'),
      isShown: ({ mode }) => mode === 'every',
    },
    ranges: {
      kind: 'pages',
      value: '',
      isNeeded: true,
      isList: true,
      label: (t) => t('pdfTools.pages', 'Pages'),
      hint: (t) => t('pdfTools.split-pdf.rangesHint', 'Each range becomes a file: 1-3, 4-8'),
      isShown: ({ mode }) => mode === 'ranges',
    },
  },
  async run([file], { name, mode, every, ranges }, progress) {
    const [{ openQpdf }, { arrangePages, readSource }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/arrangePages'),
    ])
    const qpdf = await openQpdf([file])
    const source = await readSource(qpdf, file, 0)
    const { pageCount } = source
    const size = Math.round(every)
    const texts =
      mode === 'ranges'
        ? ranges.split(',')
        : Array.from({ length: Math.ceil(pageCount / size) }, (_, index) => {
            const start = index * size + 1
            return `${start}-${start + size - 1}`
          })
    const chosen = texts.map((text) => parsePageRange(text, pageCount)).filter((pages) => pages.length)
    if (!chosen.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    const digits = String(pageCount).length
    const parts = []
    for (const pages of chosen) {
      // With as many digits each, so that they stand in their order everywhere.
      const label = writePageRange(pages).replace(/\d+/g, (page) => page.padStart(digits, '0'))
      const bytes = await arrangePages(qpdf, [{ ...source, pages }])
      parts.push({ name: `${stemOf(file.name)} ${label}`, bytes, pages: pages.length })
      progress((parts.length / chosen.length) * 100)
    }
    return pdfsOutput(parts, name)
  },
})
