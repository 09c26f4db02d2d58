/// <reference types="vite/client" />
import ownedGearList, { type OwnedGearListData } from '@/data/pdf/documents/ownedGearList'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<OwnedGearListData>) => {
  const definition = await ownedGearList.build(data, {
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
