/// <reference types="vite/client" />
import { loadPdfGenerator } from '@/data/pdf/pdfGenerator'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { getBlobFromGenerator } from '@/data/pdf/pdfUtils'
import { buildTimesheetDocDefinition } from '@/data/pdf/timesheet/buildTimesheetDocDefinition'
import type { TimesheetData } from '@/data/pdf/timesheet/timesheetData'
import { fillPlaceholders } from '@/i18n/lookup'

/** Times what is left when the document's definition is ready: loading the generator and making the file. */
self.onmessage = async ({ data }: MessageEvent<TimesheetData>) => {
  const definition = buildTimesheetDocDefinition(data, {
    locale: 'en',
    t: (_key, text = '', variables) => fillPlaceholders(text, variables),
    createdAt: '2026-01-31',
    colors: buildPdfTheme(),
  })
  const start = performance.now()
  const generator = await loadPdfGenerator()
  await getBlobFromGenerator(generator.createPdf(definition))
  self.postMessage(performance.now() - start)
}
