/// <reference types="vite/client" />
import callSheet, { type CallSheetData } from '@/data/pdf/documents/callSheet'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<CallSheetData>) => {
  const definition = await callSheet.build(data, {
    t: (_key, text) => (typeof text === 'string' ? text : ''),
    locale: 'en',
    createdAt: new Date().toISOString(),
    colors: buildPdfTheme(),
  })
  const start = performance.now()
  const generator = await loadPdfGenerator()
  await getBlobFromGenerator(generator.createPdf({ ...definition, defaultStyle: { font: 'Ubuntu' } }))
  self.postMessage(performance.now() - start)
}
