/*
 * Draws a word or a picture across chosen pages, in a grid of cols by rows. The file passes
 * through qpdf twice: first to get a decrypted copy that openPdf can parse, and after
 * drawWatermark to pack the saved document. The steps hand files to each other by path inside
 * qpdf, from /1.pdf over /sound.pdf and /marked.pdf to /out.pdf, so their order is fixed.
 */
import { translate } from '@/i18n'
import { BLACK, BRAND_MAGENTA, BRAND_NAVY, SLATE_500, STATUS_RED } from '@/shared/utils/pdfColors'
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

/**
 * Used by the text, color and size fields, which have no meaning for a picture.
 */
const isText = ({ mode }: Readonly<Record<string, unknown>>) => mode === 'text'

export default pdfTool({
  slug: 'add-watermark',
  group: 'edit',
  order: 5,
  name: (t) => t('pdfTools.add-watermark.name', 'Watermark PDF'),
  summary: (t) => t('pdfTools.add-watermark.summary', 'A word or a picture across the pages'),
  action: (t) => t('pdfTools.add-watermark.action', 'Add watermark'),
  resultWord: (t) => t('pdfTools.add-watermark.result', 'marked'),
  features: ['confidential', 'draft', 'stamp', 'logo', 'Wasserzeichen', 'vertraulich', 'Entwurf'],
  accept: pdfFiles,
  options: {
    mode: {
      kind: 'choice',
      value: 'text',
      label: (t) => t('pdfTools.add-watermark.mode', 'Kind of mark'),
      choices: [
        { value: 'text', label: (t) => t('pdfTools.add-watermark.text', 'Text') },
        { value: 'image', label: (t) => t('pdfTools.add-watermark.image', 'Image') },
      ],
    },
    text: {
      kind: 'text',
      // A getter, so the word is translated when the value is read. A plain property would be
      // fixed once at import and would keep the language of that moment.
      get value() {
        return translate('pdfTools.add-watermark.word', 'CONFIDENTIAL')
      },
      isNeeded: true,
      label: (t) => t('pdfTools.add-watermark.text', 'Text'),
      isShown: isText,
    },
    image: {
      kind: 'picture',
      value: null,
      label: (t) => t('pdfTools.add-watermark.image', 'Image'),
      isShown: ({ mode }) => mode === 'image',
    },
    color: {
      kind: 'color',
      value: STATUS_RED,
      palette: [STATUS_RED, BRAND_NAVY, SLATE_500, BLACK, BRAND_MAGENTA],
      label: (t) => t('pdfTools.watermark.color', 'Color'),
      isShown: isText,
    },
    fontSizePx: {
      kind: 'number',
      value: 76,
      min: 8,
      max: 200,
      isScale: true,
      unit: () => 'px',
      label: (t) => t('pdfTools.add-watermark.size', 'Size'),
      isShown: isText,
    },
    opacity: {
      kind: 'number',
      value: 22,
      min: 5,
      max: 100,
      isScale: true,
      unit: () => '%',
      label: (t) => t('pdfTools.add-watermark.opacity', 'Opacity'),
    },
    rotation: {
      kind: 'number',
      value: -45,
      min: -180,
      max: 180,
      isScale: true,
      unit: () => '°',
      label: (t) => t('pdfTools.add-watermark.rotation', 'Rotation'),
    },
    cols: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 10,
      label: (t) => t('pdfTools.add-watermark.cols', 'Across'),
    },
    rows: {
      kind: 'number',
      value: 1,
      min: 1,
      max: 10,
      label: (t) => t('pdfTools.add-watermark.rows', 'Down'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  // mark collects text, image, color, fontSizePx and rotation, which go on unchanged. The fields
  // named here are converted first or used for something else.
  async run([file], { name, range, mode, opacity, cols, rows, ...mark }, progress) {
    const [{ openQpdf }, { openPdf, savePdf }, { drawWatermark }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/structure'),
      import('../draw/drawWatermark'),
    ])
    // qpdf mends what is damaged, and says which file is locked.
    const qpdf = await openQpdf([file])
    // Must come before openPdf, which reads the copy written here and not the uploaded file.
    qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
    const document = await openPdf(qpdf.take('/sound.pdf'))
    progress(30)
    const count = document.getPageCount()
    // An empty range means the whole document: with 12 pages it becomes "1-12".
    const pages = parsePageRange(range || `1-${count}`, count)
    // Stops before anything is drawn. Otherwise a range wholly outside the document would give
    // back a file without any mark as if it had worked.
    if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
    // The form works in percent and drawWatermark gets a fraction, so 22 becomes 0.22. Columns and
    // rows are rounded because a grid needs whole numbers. The converted fields follow the spread
    // of mark.
    await drawWatermark(document, pages, {
      ...mark,
      mode: mode === 'image' ? 'image' : 'text',
      cols: Math.round(cols),
      rows: Math.round(rows),
      opacity: opacity / 100,
    })
    progress(70)
    // qpdf works on paths in its own file space, so the saved bytes have to be written back there
    // before the next run.
    qpdf.write('/marked.pdf', await savePdf(document))
    // Fills the last stretch of the progress bar: 50 percent of this run shows as 70 + 15 = 85.
    qpdf.run(['/marked.pdf', '--object-streams=generate', '/out.pdf'], (percent) =>
      progress(70 + percent * 0.3),
    )
    // Reports the pages of the whole document, not the number of marked ones.
    return pdfOutput(qpdf.take('/out.pdf'), name, { pages: count })
  },
})
