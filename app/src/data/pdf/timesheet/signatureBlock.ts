/*
 * Sets three ruled lines side by side, for the person, the production and the date. A saved
 * signature that can be drawn stands on the first line with the paper's date below it; otherwise
 * the line stays blank and its caption asks for a signature.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { printableImage } from '@/shared/utils/printableImage'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/**
 * Three lines and two gaps of 24 make 756 points, which fits the 781.89 between the page margins.
 */
const width = 236

/** A line for the person, with their saved signature, and one for the production's approval. */
export function signatureBlock(name: string, signature: string | null | undefined, paper: Paper): Content {
  const { t, colors, createdAt, locale } = paper
  // Guards the `image` node and the cast to string below; a missing signature is handled like one
  // that cannot be drawn.
  const isDrawable = printableImage.test(signature ?? '')
  const line = (left: string, right: string, image?: Content): Column => ({
    width,
    stack: [
      image ?? { text: '', margin: [0, 34, 0, 0] },
      { canvas: [{ type: 'line', x1: 0, y1: 0, x2: width, y2: 0, lineWidth: 0.75, lineColor: colors.text }] },
      {
        margin: [0, 3, 0, 0],
        fontSize: 8,
        columns: [
          { width: '*', text: pdfRuns(left) },
          { width: 'auto', text: right, color: colors.muted },
        ],
      },
    ],
  })
  return {
    unbreakable: true,
    margin: [0, 18, 0, 0],
    columnGap: 24,
    columns: [
      line(
        name,
        isDrawable ? formatPdfDate(createdAt, locale) : t('timeTracking.print.signature', 'Signature'),
        isDrawable ? { image: signature as string, fit: [140, 32], margin: [8, 0, 0, 2] } : undefined,
      ),
      line(
        t('timeTracking.print.production', 'Production'),
        t('timeTracking.print.nameAndSignature', 'Name, signature'),
      ),
      line(t('timeTracking.print.date', 'Date'), ''),
    ],
  }
}
