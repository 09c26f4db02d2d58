/*
 * Turns typed strings into an A4 definition for pdfmake. Each part becomes a stack with one text
 * node per line, which keeps the line breaks, and parts after the first start with a page break.
 */
import type { Content } from 'pdfmake/interfaces'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface PlainTextData {
  /** Each begins on a page of its own. */
  parts: readonly string[]
  title?: string
  fontSize: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    plainText: PlainTextData
  }
}

const tab = '    '

/** A text as it was typed, line by line. */
const plainText: PdfDocument<PlainTextData> = {
  // A blank line is replaced by a single space so that it keeps its height. For the first part the
  // index is 0, which spreads as nothing, so no page break comes before it.
  build: ({ parts, title, fontSize }) => ({
    pageSize: 'A4',
    pageMargins: 56,
    info: { title },
    defaultStyle: { font: 'Ubuntu', fontSize, lineHeight: 1.15, preserveLeadingSpaces: true },
    content: parts.map(
      (part, index): Content => ({
        stack: part
          .replaceAll('\t', tab)
          .split(/\r\n?|\n/)
          .map((line) => ({ text: line.trim() ? pdfRuns(line) : ' ' })),
        ...(index && { pageBreak: 'before' }),
      }),
    ),
  }),
}
export default plainText
