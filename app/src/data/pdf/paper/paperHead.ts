import type { Content } from 'pdfmake/interfaces'
import { formatPdfDate } from '@/shared/utils/paperDates'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { capitals } from './capitals'
import { contentWidth, rule } from './paperPage'

export interface PaperHead {
  /** What the paper is: "Gear list". */
  kind: string
  title: string
  /** The line below the title, such as the client. */
  subtitle?: string
  /** What stands above the date, such as "Version 4". */
  mark?: string
  /** Quiet lines below the mark, in place of the date. */
  aside?: readonly string[]
  /** A logo, as a data address. */
  logo?: string | undefined
}

/** The head of page one: the kind in pink, the title in blue, the date, and a rule below. */
export function paperHead(
  { locale, createdAt, colors }: Paper,
  { kind, title, subtitle, mark, aside, logo }: PaperHead,
  width = contentWidth.portrait,
): Content[] {
  return [
    {
      columns: [
        {
          width: '*',
          stack: [
            {
              text: pdfRuns(kind.toLocaleUpperCase(locale)),
              ...capitals(7.5),
              bold: true,
              color: colors.accent,
            },
            {
              text: pdfRuns(title, {}, 24),
              fontSize: title.length > 40 ? 15 : 22,
              bold: true,
              color: colors.brand,
            },
            subtitle ? { text: pdfRuns(subtitle), color: colors.muted } : '',
          ],
        },
        {
          width: 'auto',
          alignment: 'right',
          margin: [16, logo ? 0 : 10, 0, 0],
          stack: [
            logo ? { image: logo, fit: [160, 44], margin: [0, 0, 0, 4] } : '',
            mark ? { text: mark, fontSize: 11, bold: true, noWrap: true } : '',
            ...(aside ?? [formatPdfDate(createdAt, locale)]).map(
              (text): Content => ({
                text,
                noWrap: true,
                color: colors.muted,
                margin: [0, 2, 0, 0],
              }),
            ),
          ],
        },
      ],
    },
    rule(colors.brand, 1, [0, 7, 0, 8], width),
  ]
}
