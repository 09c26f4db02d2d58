/*
 * Turns a label into a small muted caption, using the paper's language for capitals, so that
 * Turkish "i" becomes "İ".
 */
import type { Margins } from 'pdfmake/interfaces'
import { pdfRuns } from '../pdfText'
import { capitals } from './capitals'

interface Look {
  locale: string
  colors: { muted: string }
}

/** Says in small capitals what stands below it. */
export const paperCaption = ({ locale, colors }: Look, text: string, margin: Margins = [0, 0, 0, 1]) => ({
  text: pdfRuns(text.toLocaleUpperCase(locale)),
  ...capitals(6.5),
  color: colors.muted,
  margin,
})
