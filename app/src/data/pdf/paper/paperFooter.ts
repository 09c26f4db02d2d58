import type { DynamicContent } from 'pdfmake/interfaces'
import { fillPlaceholders } from '@/i18n/lookup'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { pageMargins, rule } from './paperPage'

/** The foot of every page: what the paper is, and its page number. */
export function paperFooter({ t, colors }: Paper, parts: readonly string[]): DynamicContent {
  // Looked up before the pages are drawn: then it would be too late to load a text.
  const pageText = t('project.print.page', 'Page {page} of {pages}')
  const name = parts.map(shorten).filter(Boolean).join('   ·   ')
  return (page, pages, { width, height }) => {
    const [side] = pageMargins[width > height ? 'landscape' : 'portrait']
    return {
      margin: [side, 8, side, 0],
      fontSize: 8,
      color: colors.muted,
      stack: [
        rule(colors.faintLine, 0.5, [0, 0, 0, 5], width - 2 * side),
        {
          columns: [
            { width: '*', text: pdfRuns(name) },
            { width: 'auto', noWrap: true, text: fillPlaceholders(pageText, { page, pages }) },
          ],
        },
      ],
    }
  }
}

const shorten = (text: string) => (text.length > 60 ? `${text.slice(0, 58).trimEnd()}…` : text)
