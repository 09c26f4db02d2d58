import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { fitText } from '../../pdf/fitText'
import { loadPdfGenerator } from '../../pdf/pdfGenerator'
import { getBlobFromGenerator } from '../../pdf/pdfUtils'

/** Sets a definition; each of its texts gets a font that has its signs. `progress` from 0 to 1. */
export async function makePdf(
  definition: TDocumentDefinitions,
  progress: (done: number) => void,
): Promise<{ pdf: Blob; pages: number }> {
  const generator = await loadPdfGenerator()
  generator.setProgressCallback?.(progress)
  let pages = 0
  const { footer } = definition
  const counted: TDocumentDefinitions = {
    ...definition,
    content: fitText(definition.content) as TDocumentDefinitions['content'],
    footer: (page, count, size) => {
      pages = count
      return typeof footer === 'function' ? footer(page, count, size) : (footer ?? '')
    },
  }
  // The page watches over the time: whoever waits too long cancels.
  const pdf = await getBlobFromGenerator(generator.createPdf(counted), true)
  return { pdf, pages }
}
