/*
 * Turns plain texts into an A4 document definition, has it set as a PDF and passes on the page
 * count and the losses.
 */
import type { Content } from 'pdfmake/interfaces'
import { setAndMake } from '../convert/setAndMake'
import { type ProcessorOutput, pdfOutput } from '../toolOutput'

const tab = '    '

/** Texts as they were typed, line by line. Each part begins on a page of its own. */
export async function partsToPdf(
  parts: readonly string[],
  { name, fontSize }: { name: string; fontSize: number },
  progress: (percent: number) => void,
): Promise<ProcessorOutput> {
  // A blank line becomes a single space, so that it keeps its height. Index 0 is falsy and spreads
  // to nothing, so no empty page comes before the first part.
  const content = parts.map(
    (part, index): Content => ({
      stack: part
        .replaceAll('\t', tab)
        .split(/\r\n?|\n/)
        .map((line) => ({ text: line.trim() ? line : ' ' })),
      ...(index && { pageBreak: 'before' }),
    }),
  )
  const definition = {
    pageSize: 'A4',
    pageMargins: 56,
    info: { title: name },
    defaultStyle: { font: 'Ubuntu', fontSize, lineHeight: 1.15, preserveLeadingSpaces: true },
    content,
  } as const
  // Progress arrives as a share of 1 and is passed on as a percentage.
  const { pdf, pages, losses } = await setAndMake({ definition }, (done) => progress(done * 100))
  return pdfOutput(new Uint8Array(await pdf.arrayBuffer()), name, { pages, losses })
}
