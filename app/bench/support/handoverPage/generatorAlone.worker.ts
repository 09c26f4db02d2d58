/// <reference types="vite/client" />
import damageReport from '@/data/pdf/documents/damageReport'
import handoverNote from '@/data/pdf/documents/handoverNote'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'
import { practise } from '@/data/pdf/practise'

const documents = { damageReport, handoverNote }

/** Times what is left when generator and definition are ready, as on a page that is open: making the file. */
self.onmessage = async ({ data }: MessageEvent<{ kind: keyof typeof documents; data: never }>) => {
  const definition = await documents[data.kind].build(data.data, {
    t: (_key, text) => (typeof text === 'string' ? text : ''),
    locale: 'en',
    createdAt: new Date().toISOString(),
    colors: buildPdfTheme(),
  })
  const generator = await loadPdfGenerator()
  await practise(generator)
  const start = performance.now()
  await getBlobFromGenerator(generator.createPdf(definition))
  self.postMessage(performance.now() - start)
}
