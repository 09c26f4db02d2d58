/*
 * Builds the table of a delivery note, with the ordered and the delivered quantity side by side,
 * and the panel for the recipient's signature. Notes with the former head take a separate path
 * with its own titles and widths. The usual path borrows descriptions and lines from the table of
 * the other sales papers, so a change there shows here too. Both paths mark a delivered quantity
 * that differs from the ordered one.
 */
import type { Content } from 'pdfmake/interfaces'
import { keepRowsWithNext, paperTable, rule } from '../paper'
import { pdfRuns } from '../pdfText'
import type { ComposerLine } from './composerPayload'
import { salesLabels } from './labels'
import { formatQuantity, type LineContext, lineDescription, tableLayout } from './lineTable'

/** Where what was handed over differs from what was ordered, nobody overlooks it. */
const difference = { fillColor: '#fef0c7' }

/** What was ordered and what was handed over, in a table like that of all papers about sales. */
export function deliveryTable(context: LineContext, lines: readonly ComposerLine[]): Content {
  const { payload, paper, theme } = context
  // This comes before anything else is built: a note with the former head shares no cell with the
  // table below, except for the mark on differences.
  if (payload.hasFormerHead) return formerTable(context, lines)
  const { t, locale } = paper
  // One title for each column, in the order of the widths and of the cells in a row; pdfmake needs
  // all rows equally long. The first stays empty because the position explains itself.
  const titles = [
    '',
    salesLabels(payload.kind, t).itemsSectionLabel,
    t('invoice.pdf.ordered', 'Ordered'),
    t('invoice.pdf.handedOver', 'Delivered'),
  ]
  // Makes a new object on each call, so the bold type and the fill can be spread into one cell
  // without touching others.
  const amount = (text: string) => ({ text, alignment: 'right' as const })
  // Both quantities are taken out of the line before it goes to lineDescription. Otherwise that
  // would add its own remark on what was delivered, which the last column says already. A missing
  // quantity counts as 0, so 5 ordered and none named as delivered is marked as a difference. The
  // layout is given names of columns from the line table, as these decide the space between cells:
  // the two quantities pass as "quantity" and "lineNet".
  return {
    table: {
      headerRows: 1,
      keepWithHeaderRows: 1,
      dontBreakRows: true,
      widths: [12, '*', 'auto', 'auto'],
      body: [
        titles.map((title, index) => ({
          ...(index > 1 ? amount(title) : { text: title }),
          fontSize: theme.small,
          color: theme.muted,
        })),
        // Nobody signs on a page that says nothing of what they got.
        ...keepRowsWithNext(
          lines.map(({ orderedQuantity = 0, actualQuantityDelivered = 0, ...line }, index) => [
            { text: String(index + 1), color: theme.muted },
            lineDescription(line, context),
            amount(formatQuantity(orderedQuantity, locale)),
            {
              ...amount(formatQuantity(actualQuantityDelivered, locale)),
              bold: true,
              ...(actualQuantityDelivered !== orderedQuantity && difference),
            },
          ]),
        ),
      ],
    },
    layout: tableLayout(['position', 'description', 'quantity', 'lineNet'], theme, paper),
  }
}

/** The table of notes that went out with the former head. */
function formerTable({ paper, theme }: LineContext, lines: readonly ComposerLine[]): Content {
  // Here the whole description is one text in the normal size, with the note on a substitution
  // small below it. lineDescription would set each line after the first small and might put a
  // single remark beside the name.
  const { t, locale } = paper
  return paperTable(
    paper,
    [
      { title: t('invoice.pdf.position', 'Pos.'), width: 24 },
      { title: t('invoice.pdf.description', 'Description') },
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
          ...(actualQuantityDelivered !== orderedQuantity && difference),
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
