/*
 * Compresses a batch of pictures and can change their format on the way. compressImagesBatch does
 * the work and reports failure as a value, which run turns into a PdfToolFailure. On success run
 * checks that something was gained, then builds the result with a file name of its own. The level
 * option is taken over from compress-pdf, so a change to its choices or default there applies here
 * as well.
 */
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { pdfTool } from '../pdfTool'
import { isSmaller, PdfToolFailure } from '../toolOutput'
import compressPdf from './compress-pdf'

export default pdfTool({
  slug: 'compress-image',
  group: 'optimize',
  order: 2,
  name: (t) => t('pdfTools.compress-image.name', 'Compress Images'),
  summary: (t) => t('pdfTools.compress-image.summary', 'Makes photos small enough for a mail or the web'),
  action: (t) => t('pdfTools.compress-image.action', 'Compress images'),
  // Shares compress-pdf's key, as the label of the longest side does.
  resultWord: (t) => t('pdfTools.compress-pdf.result', 'small'),
  features: ['photo', 'picture', 'smaller', 'jpg', 'png', 'webp', 'Fotos', 'Bilder', 'verkleinern'],
  accept: 'image/*,.heic,.heif',
  gives: 'other',
  maxFiles: 500,
  options: {
    level: compressPdf.options.level as Extract<(typeof compressPdf.options)[string], { kind: 'choice' }>,
    format: {
      kind: 'choice',
      value: 'keep',
      label: (t) => t('pdfTools.compress-image.format', 'Format'),
      choices: [
        { value: 'keep', label: (t) => t('pdfTools.compress-image.keep', 'As it is') },
        { value: 'image/jpeg', label: () => 'JPEG' },
        { value: 'image/webp', label: () => 'WebP' },
        { value: 'image/png', label: () => 'PNG' },
      ],
    },
    longestSide: {
      kind: 'number',
      value: 0,
      min: 0,
      max: 20_000,
      isOptional: true,
      unit: () => 'px',
      label: (t) => t('pdfTools.compress-pdf.longestSide', 'Longest side'),
    },
  },
  async run(files, { name, level, format, longestSide }, progress) {
    const { compressImagesBatch } = await import('../images/compressImagesBatch')
    const result = await compressImagesBatch(files, { level, format, longestSide }, progress)
    // The batch may fail without a code, which then counts as PICTURE_UNREADABLE, and without a
    // file, which leaves the name undefined.
    if (!result.success)
      throw new PdfToolFailure(result.code ?? 'PICTURE_UNREADABLE', result.error, {
        file: result.file?.name,
      })
    const { originalSize, compressedSize, fileCount } = result.metadata
    // The sizes stand for the whole batch, so a single picture may grow as long as the sum
    // shrinks. Once another format is chosen, the conversion is a result in itself and a larger
    // file passes.
    if (!isSmaller(compressedSize, originalSize) && format === 'keep')
      throw new PdfToolFailure('NOTHING_TO_GAIN', 'The result is not smaller')
    // Only the extension comes from the batch's file name, since it depends on the chosen format:
    // the name "small" and a result "photo.webp" give "small.webp". Without an extension nothing
    // is added.
    return {
      success: true,
      result: result.blob,
      // The source's name is not taken: a download would replace the file.
      filename: toSafeFileName(name + (/\.\w+$/.exec(result.filename)?.[0] ?? '')),
      metadata: { originalSize, files: fileCount },
    }
  },
})
