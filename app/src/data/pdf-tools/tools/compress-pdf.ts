/*
 * Makes a PDF smaller in up to two stages. With images switched on, qpdf writes a decrypted copy,
 * shrinkImages works on the parsed document, and the saved bytes go back into qpdf. The second
 * stage packs the file without loss and runs in both cases. The variable source connects the two,
 * as it names the file that the last stage reads. A result that isn't smaller than the upload ends
 * as a failure.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { isSmaller, PdfToolFailure, pdfOutput } from '../toolOutput'

/**
 * The levels name the strength of compression, so the numbers fall as they rise: "high" means a
 * quality of 0.5, not a high one.
 */
const qualities: Readonly<Record<string, number>> = { low: 0.85, medium: 0.7, high: 0.5, maximum: 0.3 }
/** Sharp on paper and on every screen. */
const enoughDpi = 220

export default pdfTool({
  slug: 'compress-pdf',
  group: 'optimize',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.compress-pdf.name', 'Compress PDF'),
  summary: (t) => t('pdfTools.compress-pdf.summary', 'Make a file smaller, for a mail or the web'),
  action: (t) => t('pdfTools.compress-pdf.action', 'Compress file'),
  resultWord: (t) => t('pdfTools.compress-pdf.result', 'small'),
  features: ['smaller', 'shrink', 'reduce', 'mail', 'verkleinern', 'kleiner', 'komprimieren', 'schrumpfen'],
  accept: pdfFiles,
  options: {
    level: {
      kind: 'choice',
      value: 'medium',
      label: (t) => t('pdfTools.compress-pdf.level', 'Compression'),
      choices: [
        { value: 'low', label: (t) => t('pdfTools.compress-pdf.low', 'Low: Best quality') },
        { value: 'medium', label: (t) => t('pdfTools.compress-pdf.medium', 'Medium: Balanced') },
        { value: 'high', label: (t) => t('pdfTools.compress-pdf.high', 'High: Smaller file') },
        { value: 'maximum', label: (t) => t('pdfTools.compress-pdf.maximum', 'Max: Smallest file') },
      ],
    },
    images: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.compress-pdf.images', 'Recompress images'),
    },
    longestSide: {
      kind: 'number',
      value: 0,
      min: 0,
      max: 20_000,
      isOptional: true,
      unit: () => 'px',
      label: (t) => t('pdfTools.compress-pdf.longestSide', 'Longest side'),
      isShown: ({ images }) => images === true,
    },
  },
  async run([file], { name, level, images, longestSide }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    // Stays with the upload unless the image stage puts its own file in place.
    let source = '/1.pdf'
    if (images) {
      const [{ openPdf, savePdf }, { shrinkImages }] = await Promise.all([
        import('../qpdf/structure'),
        import('../images/shrinkImages'),
      ])
      // The parser gets this decrypted copy, so it has to be written before openPdf is called.
      qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
      const document = await openPdf(qpdf.take('/sound.pdf'))
      // A level missing from the table gets 0.7, the same as medium. The low level passes 0 as
      // mostDpi in place of the 220 that the other levels share.
      const options = {
        quality: qualities[level] ?? 0.7,
        mostDpi: level === 'low' ? 0 : enoughDpi,
        longestSide,
      }
      // Covers the stretch from 10 to 80: at 50 percent it reports 45. The final run goes on from
      // 80.
      await shrinkImages(document, options, (percent) => progress(10 + percent * 0.7))
      source = '/shrunk.pdf'
      qpdf.write(source, await savePdf(document))
    }
    const lossless = ['--object-streams=generate', '--recompress-flate', '--compression-level=9']
    // Decrypts here too, because without the image stage source is still the upload.
    qpdf.run([source, '--decrypt', ...lossless, '/out.pdf'], (percent) => progress(80 + percent / 5))
    // Asks qpdf about the finished file, as the path without images never has a parsed document to
    // count. Number ignores a line break around the printed figure.
    const pages = Number(qpdf.run(['--show-npages', '/out.pdf']))
    const bytes = qpdf.take('/out.pdf')
    // Measured against the upload, not against the file between the stages. This is why the check
    // comes last, after both have had their effect.
    if (!isSmaller(bytes.length, file.size))
      throw new PdfToolFailure('NOTHING_TO_GAIN', 'The result is not smaller')
    return pdfOutput(bytes, name, { pages, originalSize: file.size })
  },
})
