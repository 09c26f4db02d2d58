/*
 * Sets the parts of a letter that asks for money: the table of amounts with its reference and
 * notes, and the closing with the signature. Both return lists of pdfmake nodes that the caller
 * can put into its content, and an empty list or a left-out node stands for what the letter
 * doesn't say. Sizes and colours come mostly from the theme of the context.
 */
import type { Content } from 'pdfmake/interfaces'
import { printableImage } from '@/shared/utils/printableImage'
import { formatSum } from '@/shared/utils/readAmount'
import { pdfRuns } from '../pdfText'
import type { Demands } from './composerPayload'
import type { LineContext } from './lineTable'

/** What a letter asks for, from the open amount to the total, and how that comes about. */
export function demandsBlock(
  { payload: { currency = 'EUR' }, paper: { locale, colors }, theme }: LineContext,
  { reference, rows, notes }: Demands,
): Content[] {
  // The last row is taken for the total, here for its type and below for the rule above it. The
  // order of the rows therefore matters.
  const last = rows.length - 1
  const body = rows.map(({ label, amount }, index): Content[] => {
    // With a base size of 10 the total is set in 14.
    const look = index === last ? { bold: true, fontSize: theme.baseFontSize * 1.4 } : {}
    return [
      { text: pdfRuns(label), ...look },
      { text: `${formatSum(amount, locale)} ${currency}`, alignment: 'right', ...look },
    ]
  })
  return [
    ...(reference
      ? [{ text: pdfRuns(reference), bold: true, fontSize: 9.5, margin: [0, 0, 0, 8] } as Content]
      : []),
    {
      table: { widths: ['*', 'auto'], body, dontBreakRows: true },
      layout: {
        // Line n stands above row n. With three rows the widths from top to bottom are 0, 0.5,
        // 0.75 and 0.
        hLineWidth: (line) => {
          if (line === last) return 0.75
          if (line > 0 && line < last) return 0.5
          return 0
        },
        hLineColor: (line) => (line === last ? theme.text : colors.faintLine),
        vLineWidth: () => 0,
        paddingLeft: () => 0,
        paddingRight: () => 0,
        // What is passed in here is the index of the row, not of a line: the total gets more space
        // below its rule.
        paddingTop: (line) => (line === last ? 6 : 4),
        paddingBottom: () => 4,
      },
      margin: [0, 0, 0, 6],
    },
    ...notes.map(
      (text): Content => ({ text: pdfRuns(text), fontSize: 8, color: theme.muted, margin: [0, 0, 0, 1] }),
    ),
  ]
}

/** The end of a letter: what the law says, and who signs. */
export function buildMahnungClosing({ payload: { signed, signature }, theme }: LineContext): Content[] {
  // A paper without a closing gets no nodes at all.
  if (!signed) return []
  // A signature that isn't a printable image is left out, and the name then gets a margin of 14 in
  // its place.
  const image = signature && printableImage.test(signature) ? signature : undefined
  return [
    {
      text: pdfRuns(signed.legal),
      italics: true,
      fontSize: 8.5,
      color: theme.muted,
      margin: [0, 6, 0, 12],
    },
    { text: pdfRuns(signed.regards), margin: [0, 4, 0, 4] },
    ...(image ? [{ image, fit: [120, 40] } as Content] : []),
    { text: pdfRuns(signed.name), bold: true, margin: [0, image ? 0 : 14, 0, 0] },
  ]
}
