import { withOwnBuiltIns } from '../src/shared/services/withOwnBuiltIns'

interface PrintedText {
  text: string
  /** In points from the left edge of the page. */
  left: number
  right: number
}

/** The texts of each page, with their places. */
export async function printedTexts(blob: Blob): Promise<PrintedText[][]> {
  const { getDocument } = await withOwnBuiltIns(() => import('./pdfReader'))
  const pdf = await getDocument({ data: await blob.arrayBuffer(), verbosity: 0 }).promise
  const pages: PrintedText[][] = []
  for (let number = 1; number <= pdf.numPages; number++) {
    const { items } = await (await pdf.getPage(number)).getTextContent()
    pages.push(
      items.flatMap((item) => {
        if (!('str' in item)) return []
        const left: number = item.transform[4]
        return [{ text: item.str + (item.hasEOL ? '\n' : ''), left, right: left + item.width }]
      }),
    )
  }
  await pdf.destroy()
  return pages
}

/** The text of each page, as a reader of the file can select it. */
export const textOfPdf = async (blob: Blob): Promise<string[]> =>
  (await printedTexts(blob)).map((page) => page.map(({ text }) => text).join(''))
