import type { Content } from 'pdfmake/interfaces'
import { paperTable, rule } from '../paper'
import { pdfRuns } from '../pdfText'
import type { ComposerLine } from './composerPayload'
import { salesLabels } from './labels'
import { formatQuantity, type LineContext } from './lineTable'

/** What was ordered and what was handed over. Where they differ, nobody overlooks it. */
export function deliveryTable(
  { payload, paper, theme }: LineContext,
  lines: readonly ComposerLine[],
): Content {
  const { t, locale } = paper
  return paperTable(
    paper,
    [
      ...(payload.hasFormerHead
        ? [
            { title: t('invoice.pdf.position', 'Pos.'), width: 24 },
            { title: t('invoice.pdf.description', 'Description') },
          ]
        : [{ title: '', width: 12 }, { title: salesLabels(payload.kind, t).itemsSectionLabel }]),
      { title: t('invoice.pdf.ordered', 'Ordered'), width: 'auto', align: 'right' },
      { title: t('invoice.pdf.handedOver', 'Delivered'), width: 'auto', align: 'right' },
    ],
    lines.map(
      ({ description, orderedQuantity = 0, actualQuantityDelivered = 0, substitutionNote }, index) => [
        String(index + 1),
        {
          stack: [
            { text: pdfRuns(description) },
            ...(substitutionNote
              ? [{ text: pdfRuns(substitutionNote), fontSize: theme.tiny, color: theme.muted }]
              : []),
          ],
        },
        formatQuantity(orderedQuantity, locale),
        {
          text: formatQuantity(actualQuantityDelivered, locale),
          bold: true,
          ...(actualQuantityDelivered !== orderedQuantity && { fillColor: '#fef0c7' }),
        },
      ],
    ),
  )
}

/** The place where whoever takes the goods signs by hand. */
export const receiptPanel = ({ paper: { t }, theme }: LineContext): Content => ({
  unbreakable: true,
  margin: [0, 28, 0, 0],
  stack: [
    { text: ' ', fontSize: 28 },
    rule(theme.text, 0.75, [0, 0, 0, 3], 240),
    {
      text: t('invoice.pdf.receiptSignature', 'Date, signature of recipient'),
      fontSize: theme.tiny,
      color: theme.muted,
    },
  ],
})
