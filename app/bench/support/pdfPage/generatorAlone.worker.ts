/// <reference types="vite/client" />
import { buildDocDefinition } from '@/data/pdf/buildDocDefinition'
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'
import type { PdfSnapshot, PdfTheme } from '@/data/pdf/snapshotTypes'

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<{ snapshot: PdfSnapshot; theme: PdfTheme }>) => {
  const definition = buildDocDefinition(data.snapshot, (_key, text = '') => text, data.theme)
  const start = performance.now()
  const generator = await loadPdfGenerator()
  const { size } = await getBlobFromGenerator(generator.createPdf(definition))
  self.postMessage({ duration: performance.now() - start, size })
}
