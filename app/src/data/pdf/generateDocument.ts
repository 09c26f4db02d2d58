import { buildDocDefinition } from './buildDocDefinition'
import type { PdfGenerator } from './pdfGenerator'
import { lookUpIn } from './pdfTexts'
import { getBlobFromGenerator } from './pdfUtils'
import type { PdfContentOptions, PdfSnapshot, PdfTheme, PdfTranslations } from './snapshotTypes'

/** From the prepared data to the file, the same in the worker and on the page. */
export function generateDocument(
  generator: PdfGenerator,
  snapshot: PdfSnapshot,
  translations: PdfTranslations | undefined,
  theme: PdfTheme,
  options: PdfContentOptions = {},
): Promise<Blob> {
  const definition = buildDocDefinition(snapshot, lookUpIn(translations), theme, options)
  // Without a font of its own a definition would ask for one that nobody registered.
  const defaultStyle = { font: 'Ubuntu', ...definition.defaultStyle }
  return getBlobFromGenerator(generator.createPdf({ ...definition, defaultStyle }))
}
