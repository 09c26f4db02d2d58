/*
 * Builds the pdfmake column in which someone signs: caption, name, represented party, then the
 * image or blank room above a ruled line, with small print under it.
 */
import type { Column } from 'pdfmake/interfaces'
import { formatDateTime } from '@/shared/utils/dates'
import { printableImage } from '@/shared/utils/printableImage'
import { paperCaption } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface PaperSignature {
  /** "Picked up by" */
  label: string
  /** The name; empty leaves the line blank, to be written by hand. */
  name: string
  /**
   * Empty prints a single space in its place, so that the row stays in the stack.
   */
  onBehalfOf: string
  /** A data address. */
  image: string
  signedAt: string
}

/**
 * Length of the ruled line in points; the image is fitted into 40 less, so at most 200 wide and 40
 * high.
 */
const width = 240

/** Who signed, or a line to sign on. */
export function signatureColumn(
  { label, name, onBehalfOf, image, signedAt }: PaperSignature,
  paper: Paper,
): Column {
  const { t, colors } = paper
  // Decides both the room above the line and the words below it: a time is printed only together
  // with a drawable image, otherwise the caption stays "Signature".
  const isDrawable = printableImage.test(image)
  const small = { fontSize: 7.5, color: colors.muted }
  const time = formatDateTime(signedAt)
  return {
    width: '*',
    stack: [
      paperCaption(paper, label, 0),
      { text: name ? pdfRuns(name) : ' ', fontSize: 9.5, bold: true },
      {
        text: onBehalfOf
          ? pdfRuns(t('handover.paper.onBehalf', 'On behalf of: {name}', { name: onBehalfOf }))
          : ' ',
        ...small,
      },
      isDrawable
        ? { image, fit: [width - 40, 40], margin: [8, 4, 0, 2] }
        : { text: '', margin: [0, 38, 0, 0] },
      { canvas: [{ type: 'line', x1: 0, y1: 0, x2: width, y2: 0, lineWidth: 0.6, lineColor: colors.text }] },
      {
        margin: [0, 3, 0, 0],
        text:
          isDrawable && time
            ? t('handover.paper.signed', 'Signed: {time}', { time })
            : t('handover.paper.signature', 'Signature'),
        ...small,
      },
    ],
  }
}
