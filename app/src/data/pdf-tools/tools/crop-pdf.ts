/*
 * Cuts a percentage off the edges of chosen pages. side builds the four edge options from one
 * pattern, and run gathers their values as edges for cropPages. By default the crop is the only
 * step; with isRemoved the cropped pages are then turned into pictures, so both steps share one
 * edit callback.
 */
import type { Translate } from '@/i18n'
import { pdfFiles, pdfTool } from '../pdfTool'

/** How much goes at a side: in percent, so pages of all sizes lose the same part. */
const side = (label: (t: Translate) => string) =>
  ({ kind: 'number', value: 0, min: 0, max: 95, isScale: true, unit: () => '%', label }) as const

export default pdfTool({
  slug: 'crop-pdf',
  group: 'edit',
  order: 7,
  name: (t) => t('pdfTools.crop-pdf.name', 'Crop PDF'),
  summary: (t) => t('pdfTools.crop-pdf.summary', 'Takes the edges away'),
  action: (t) => t('pdfTools.crop-pdf.action', 'Crop pages'),
  resultWord: (t) => t('pdfTools.crop-pdf.result', 'cropped'),
  features: ['trim', 'cut', 'margins', 'zuschneiden', 'Rand', 'beschneiden'],
  accept: pdfFiles,
  options: {
    left: side((t) => t('pdfTools.crop-pdf.left', 'Left')),
    top: side((t) => t('pdfTools.crop-pdf.top', 'Above')),
    right: side((t) => t('pdfTools.crop-pdf.right', 'Right')),
    bottom: side((t) => t('pdfTools.crop-pdf.bottom', 'Below')),
    isRemoved: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.crop-pdf.isRemoved', 'Remove what is outside'),
      hint: (t) =>
        t(
          'pdfTools.crop-pdf.isRemovedHint',
          'Otherwise it is only hidden and still in the file. The pages become pictures, and attachments are removed.',
        ),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  // edges is whatever remains: left, top, right and bottom. A new option that is no edge has to be
  // taken out by name here, or it would reach cropPages.
  async run([file], { name, range, isRemoved, ...edges }, progress) {
    const [{ editPages }, { cropPages }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/cropPages'),
    ])
    // One switch sets both isFlat and isRemoving, so the two can't disagree with what the callback
    // does.
    return editPages(
      file,
      {
        name,
        range,
        isFlat: isRemoved,
        isRemoving: isRemoved,
        edit: async (document, pages) => {
          // Has to come first. The other way round, the pictures would be made from pages that
          // still show their edges.
          cropPages(document, pages, edges)
          if (!isRemoved) return
          // Loaded only on this path, so a plain crop doesn't wait for it.
          const { turnIntoPictures } = await import('../draw/turnIntoPictures')
          await turnIntoPictures(document, pages)
        },
      },
      progress,
    )
  },
})
