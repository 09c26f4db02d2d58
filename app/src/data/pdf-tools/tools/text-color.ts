/*
 * Gives the text on chosen pages of a PDF one color. The file passes through two engines: qpdf
 * opens it and writes a decrypted copy, pdfium serves to recolor that copy, and qpdf writes the
 * final file. The steps hand over through named files in qpdf's own file system, so their order is
 * fixed.
 */
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

/**
 * The first entry is also the default color, so a change of order changes what users start with.
 * The palette gets only the values.
 */
const TEXT_COLOR_PRESETS = [
  { label: 'Black', value: '#000000' },
  { label: 'Navy', value: '#001f3f' },
  { label: 'Dark Red', value: '#8B0000' },
  { label: 'Dark Green', value: '#006400' },
  { label: 'Slate', value: '#475569' },
  { label: 'Purple', value: '#6B21A8' },
] as const

export default pdfTool({
  slug: 'text-color',
  group: 'edit',
  order: 13,
  name: (t) => t('pdfTools.text-color.name', 'Text Color'),
  summary: (t) => t('pdfTools.text-color.summary', 'All text in one color, such as black for faint scripts'),
  action: (t) => t('pdfTools.text-color.action', 'Color text'),
  resultWord: (t) => t('pdfTools.text-color.result', 'recolored'),
  features: ['font color', 'black', 'readable', 'Schriftfarbe', 'Textfarbe', 'schwarz'],
  accept: pdfFiles,
  options: {
    color: {
      kind: 'color',
      value: TEXT_COLOR_PRESETS[0].value,
      palette: TEXT_COLOR_PRESETS.map(({ value }) => value),
      label: (t) => t('pdfTools.watermark.color', 'Color'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range, color }, progress) {
    const [{ openQpdf }, { openPdfium }, { recolorText }, { colorOf }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../pdfium/openPdfium'),
      import('../draw/recolorText'),
      import('../draw/embedContent'),
    ])
    // qpdf mends what is damaged, and says which file is locked.
    const qpdf = await openQpdf([file])
    qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
    // pdfium gets the copy written by qpdf and not the file as it was chosen. The slice gives it
    // bytes of its own, apart from those that qpdf handed out.
    const pdfium = await openPdfium(new File([qpdf.take('/sound.pdf').slice()], file.name))
    const { pageCount } = pdfium
    // A range of blanks counts as empty and means all pages: with 8 pages it becomes "1-8".
    const pages = parsePageRange(range.trim() || `1-${pageCount}`, pageCount)
    if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    // Recoloring fills the first 80 percent of the progress, so its own 50 is shown as 40; the
    // rest is left for writing the file.
    qpdf.write(
      '/colored.pdf',
      recolorText(pdfium, pages, colorOf(color), (percent) => progress(percent * 0.8)),
    )
    // Packs objects into compressed object streams, which mostly makes the file smaller.
    qpdf.run(['/colored.pdf', '--object-streams=generate', '/out.pdf'])
    return pdfOutput(qpdf.take('/out.pdf'), name, { pages: pageCount })
  },
})
