import type { Translate } from '@/i18n'
import type { PdfTool } from './pdfTool'

/** How well a tool answers what somebody typed: 0 means not at all. */
function scoreOf({ name, features, summary }: PdfTool, words: string, t: Translate): number {
  const label = name(t).toLowerCase()
  if (label.startsWith(words)) return 5
  if (label.includes(words)) return 4
  if (features.some((feature) => feature.toLowerCase().startsWith(words))) return 3
  if (features.some((feature) => feature.toLowerCase().includes(words))) return 2
  return summary(t).toLowerCase().includes(words) ? 1 : 0
}

/** The tools that fit a query, the best first. */
export function searchTools(tools: readonly PdfTool[], query: string, t: Translate): PdfTool[] {
  const words = query.trim().toLowerCase()
  return tools
    .map((tool) => ({ tool, score: words ? scoreOf(tool, words, t) : 1 }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .map(({ tool }) => tool)
}
