/// <reference types="vite/client" />
import invoice from '@/data/pdf/documents/invoice'
import quote from '@/data/pdf/documents/quote'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'

const documents = { invoice, quote }

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<{ kind: keyof typeof documents; data: never }>) => {
  const definition = await documents[data.kind].build(data.data, {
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
