/// <reference types="vite/client" />
import gearValuation, { type GearValuationData } from '@/data/pdf/documents/gearValuation'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<GearValuationData>) => {
  const definition = await gearValuation.build(data, {
    t: (_key, text) => (typeof text === 'string' ? text : ''),
    locale: 'en',
    createdAt: new Date().toISOString(),
    colors: buildPdfTheme(),
  })
  const start = performance.now()
  const generator = await loadPdfGenerator()
  await getBlobFromGenerator(generator.createPdf(definition))
  self.postMessage(performance.now() - start)
}
