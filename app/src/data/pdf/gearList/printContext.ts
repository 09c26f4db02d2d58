import { ownValue } from '@/shared/utils/plain'
import type { Project } from '@/types'
import type { Paper } from '../pdfDocument'
import { pdfTexts } from '../pdfTexts'
import type { PdfContentOptions, PdfLookUp, PdfSnapshot, PdfTheme } from '../snapshotTypes'

/** What every part of the document is made from. */
export interface PrintContext {
  paper: Paper
  project: Project
  locale: string
  options: PdfContentOptions
  theme: PdfTheme
  /** Looks up a text of the list; `translate` takes any key and default. */
  t: (key: keyof typeof pdfTexts) => string
  translate: PdfLookUp
}

export function createPrintContext(
  { locale, createdAtISO, data: { project } }: PdfSnapshot,
  translate: PdfLookUp,
  theme: PdfTheme,
  options: PdfContentOptions,
): PrintContext {
  // Some keys are put together while running, and their callers don't know the text.
  const lookUp = (key: string, english = key) =>
    translate(key, (ownValue(pdfTexts, key) as string | undefined) ?? english)
  const paper = { locale, t: lookUp, createdAt: createdAtISO, colors: theme }
  return { paper, project, locale, options, theme, translate: lookUp, t: lookUp }
}
