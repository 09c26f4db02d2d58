/// <reference types="vite/client" />
import callSheet, { type CallSheetData } from '@/data/pdf/documents/callSheet'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'
import { practise } from '@/data/pdf/practise'

/** Times what is left when generator and definition are ready, as on a page that is open: making the file. */
self.onmessage = async ({ data }: MessageEvent<CallSheetData>) => {
  const definition = await callSheet.build(data, {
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
