import type { Content } from 'pdfmake/interfaces'
import type { Project } from '@/types'
import { pdfTexts } from '../pdfTexts'
import type { PdfContentOptions, PdfLookUp, PdfSnapshot, PdfTheme } from '../snapshotTypes'

/** What every part of the document is made from. */
export interface PrintContext {
  project: Project
  locale: string
  options: PdfContentOptions
  theme: PdfTheme
  /** Looks up a text of the list; `translate` takes any key and default. */
  t: (key: keyof typeof pdfTexts) => string
  translate: PdfLookUp
}

export const createPrintContext = (
  { locale, data: { project } }: PdfSnapshot,
  translate: PdfLookUp,
  theme: PdfTheme,
  options: PdfContentOptions,
): PrintContext => ({ project, locale, options, theme, translate, t: (key) => translate(key, pdfTexts[key]) })

/** Width between the page's margins. */
export const contentWidth = 515.28

export const rule = (
  color: string,
  lineWidth: number,
  margin: [number, number, number, number],
): Content => ({
  canvas: [{ type: 'line', x1: 0, y1: 0, x2: contentWidth, y2: 0, lineWidth, lineColor: color }],
  margin,
})
