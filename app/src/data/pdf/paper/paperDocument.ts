/*
 * Puts a paper's content between the shared head and footer and adds the page settings. The
 * orientation must reach both the page and the head, whose rule is as wide as the content.
 */
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { formatPdfDate } from '@/shared/utils/paperDates'
import type { Paper } from '../pdfDocument'
import { paperFooter } from './paperFooter'
import { type PaperHead, paperHead } from './paperHead'
import { contentWidth, type Orientation, paperPage } from './paperPage'

export interface PaperDocument extends PaperHead {
  content: Content[]
  orientation?: Orientation
}

/** A whole document with head, foot and page numbers around its own content. */
export function paperDocument(
  paper: Paper,
  { content, orientation = 'portrait', ...head }: PaperDocument,
): TDocumentDefinitions {
  // A title equal to the kind is named once in the window title and footer; otherwise they differ,
  // as in "Ufer – Gear list".
  const { kind, title, mark } = head
  const date = formatPdfDate(paper.createdAt, paper.locale)
  return {
    ...paperPage(paper, title === kind ? kind : `${title} – ${kind}`, orientation),
    content: [...paperHead(paper, head, contentWidth[orientation]), ...content],
    footer: paperFooter(paper, [title === kind ? '' : title, [kind, mark].filter(Boolean).join(' '), date]),
  }
}
