/*
 * Lays out labelled figures as one table row with a colored rule above and below. Cells without a
 * value are filtered out first, and the columns and dividers are then counted from what remains,
 * so the row fills the width evenly.
 */
import type { Content } from 'pdfmake/interfaces'
import { SLATE_500, SLATE_900 } from '@/shared/utils/pdfColors'
import { capitals, contentWidth, rule } from '../paper'
import { pdfRuns } from '../pdfText'

export interface StatCell {
  label: string
  value?: string | number | null
}

/** Figures side by side between two lines. Those without a value are left out. */
export function buildCameraReportStatStrip(cells: readonly StatCell[], ruleColor: string): Content[] {
  // Null, undefined and the empty string are dropped, but a 0 is a real figure and stays.
  const known = cells.filter(({ value }) => (value ?? '') !== '')
  if (!known.length) return []
  // Both rules take the landscape width, so the strip belongs on a landscape page.
  const width = contentWidth.landscape
  return [
    rule(ruleColor, 0.5, [0, 4, 0, 0], width),
    {
      table: {
        widths: known.map(() => '*'),
        body: [
          known.map(({ label, value }) => ({
            stack: [
              {
                text: pdfRuns(label.toUpperCase()),
                ...capitals(7),
                bold: true,
                alignment: 'center' as const,
                color: SLATE_500,
              },
              {
                text: pdfRuns(value),
                fontSize: 9.5,
                bold: true,
                alignment: 'center' as const,
                color: SLATE_900,
                margin: [0, 2, 0, 0],
              },
            ],
            margin: [0, 4, 0, 4],
          })),
        ],
      },
      layout: {
        hLineWidth: () => 0,
        vLineWidth: (line) => (line === 0 || line === known.length ? 0 : 0.4),
        vLineColor: () => SLATE_500,
        paddingLeft: () => 4,
        paddingRight: () => 4,
        paddingTop: () => 0,
        paddingBottom: () => 0,
      },
    },
    rule(ruleColor, 0.5, [0, 0, 0, 8], width),
  ]
}
