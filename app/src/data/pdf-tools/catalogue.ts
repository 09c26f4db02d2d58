/*
 * Gathers the default export of each module in `tools`, sorted by `order`, so a new file there is
 * enough.
 */
import type { PdfTool } from './pdfTool'

const modules = import.meta.glob<{ default: PdfTool }>('./tools/*.ts', { eager: true })

export const pdfTools: readonly PdfTool[] = Object.values(modules)
  .map((module) => module.default)
  .sort((a, b) => a.order - b.order)

export const findPdfTool = (slug: string | undefined): PdfTool | undefined =>
  pdfTools.find((tool) => tool.slug === slug)
