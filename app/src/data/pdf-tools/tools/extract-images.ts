/*
 * Takes the pictures out of the chosen pages of one PDF and saves them under numbered names. The
 * work is done by extractImages; this code sets the size limit, reports an empty result as a
 * failure and builds the names.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { filesOutput, PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'extract-images',
  group: 'fromPdf',
  order: 7,
  name: (t) => t('pdfTools.extract-images.name', 'Extract Images'),
  summary: (t) =>
    t('pdfTools.extract-images.summary', 'Takes out the pictures that lie in a file, each once'),
  action: (t) => t('pdfTools.extract-images.action', 'Extract images'),
  resultWord: (t) => t('pdfTools.extract-images.result', 'image'),
  features: ['photos', 'pictures', 'save pictures', 'Bilder', 'Fotos', 'herausholen'],
  accept: pdfFiles,
  options: {
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
    shortest: {
      kind: 'number',
      value: 0,
      min: 0,
      max: 10_000,
      isOptional: true,
      unit: () => 'px',
      label: (t) => t('pdfTools.extract-images.shortest', 'Leave out smaller ones than'),
    },
  },
  // Imports the same module as run does, so once this has finished, run gets it without loading it
  // again.
  prepare: () => import('../pdfium/extractImages'),
  async run([file], { name, range, shortest }, progress) {
    const { extractImages } = await import('../pdfium/extractImages')
    // The one number serves as lower bound for both width and height.
    const images = await extractImages(file, range, progress, { minWidth: shortest, minHeight: shortest })
    if (!images.length) throw new PdfToolFailure('NO_PICTURES', 'No pictures were found', { file: file.name })
    // Padding to the width of the total keeps the files in order when sorted by name: of 12
    // pictures the first ends in "01", the last in "12".
    const digits = String(images.length).length
    const named = images.map(({ ending, bytes }, index): [string, Uint8Array] => [
      `${name} ${String(index + 1).padStart(digits, '0')}.${ending}`,
      bytes,
    ])
    return filesOutput(new Map(named), name)
  },
})
