import type { PDFDocumentProxy } from 'pdfjs-dist'
import type { TextItem } from 'pdfjs-dist/types/src/display/api'

/** How wide a gap stands for one space, in points. */
const spaceWidth = 5

/** The text of one page, its lines laid out as they stand there. */
export async function readPageText(document: PDFDocumentProxy, pageNumber: number): Promise<string> {
  const content = await (await document.getPage(pageNumber)).getTextContent()
  const rows = new Map<number, TextItem[]>()
  for (const item of content.items) {
    if (!('str' in item) || isGap(item)) continue
    const y = Math.round(item.transform[5])
    const row = rows.get(y)
    if (row) row.push(item)
    else rows.set(y, [item])
  }
  const lines = [...rows].sort(([first], [second]) => second - first).map(([, items]) => `${layOut(items)}\n`)
  return `${lines.join('')}\n\n`
}

/** The reader fills gaps between columns with one wide space; only a space between words is text. */
const isGap = ({ str, width }: TextItem) => str.trim() === '' && (str !== ' ' || width > spaceWidth)

function layOut(items: TextItem[]): string {
  let line = ''
  let end = 0
  for (const item of items.sort((first, second) => first.transform[4] - second.transform[4])) {
    const x: number = item.transform[4]
    const gap = x - end
    if (line === '' || gap > spaceWidth) line += ' '.repeat(Math.max(0, Math.floor(gap / spaceWidth)))
    line += item.str
    end = x + item.width
  }
  return line
}
