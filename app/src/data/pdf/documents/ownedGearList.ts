import { formatDate } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface OwnedGearListData {
  owner?: string
  /** The currency behind amounts; without it the list names no values. */
  currency?: string
  categories: {
    title: string
    items: {
      name: string
      brand: string
      units: number
      serials: string[]
      /** "YYYY-MM-DD" */
      bought: string[]
      condition: string
      /** The value of all units. */
      value: number
      isEstimated?: boolean
    }[]
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    ownedGearList: OwnedGearListData
  }
}

/** What somebody owns, category by category, with the number of each unit. */
const ownedGearList: PdfDocument<OwnedGearListData> = {
  build: ({ owner, currency, categories }, paper) => {
    const { t, locale, colors } = paper
    const kind = t('ownedGear.pdfTitle', 'Owned Gear List')
    const money = (amount: number) => (amount > 0 ? formatAmount(amount, locale) : '–')
    const items = categories.flatMap((category) => category.items)
    const sumOf = (shown: typeof items, read: (item: (typeof items)[number]) => number) =>
      shown.reduce((sum, item) => sum + read(item), 0)
    const value = {
      title: `${t('ownedGear.value', 'Value')}, ${currency}`,
      width: 62,
      align: 'right',
    } as const
    return paperDocument(paper, {
      kind,
      title: owner || kind,
      content: [
        ...paperFacts(
          paper,
          [
            { label: t('ownedGear.pdf.items', 'Items'), values: [String(items.length)] },
            {
              label: t('ownedGear.allUnits', 'Units'),
              values: [
                formatAmount(
                  sumOf(items, ({ units }) => units),
                  locale,
                ),
              ],
            },
            {
              label: t('ownedGear.value', 'Value'),
              values: currency ? [`${money(sumOf(items, (item) => item.value))} ${currency}`] : [],
            },
          ],
          13,
        ),
        ...categories.map((category) =>
          paperTable(
            paper,
            [
              { title: category.title },
              { title: t('ownedGear.serialNumbers', 'Serial numbers'), width: 132 },
              { title: t('ownedGear.purchaseDate', 'Purchase date'), width: 62 },
              { title: t('ownedGear.condition', 'Condition'), width: 62 },
              ...(currency ? [value] : []),
            ],
            category.items.map((item) => [
              {
                text: [
                  { text: `${item.units}× `, bold: true, color: colors.muted },
                  ...pdfRuns(item.name, { bold: true }, 30),
                  ...pdfRuns(item.brand && `  ${item.brand}`, { color: colors.muted }, 30),
                ],
              },
              { text: pdfRuns(item.serials.join(', '), {}, 24) },
              item.bought.map((day) => formatDate(day)).join(', '),
              item.condition,
              `${item.isEstimated ? '≈ ' : ''}${money(item.value)}`,
            ]),
            currency && category.items.length > 1
              ? [['', '', '', '', money(sumOf(category.items, (item) => item.value))]]
              : [],
          ),
        ),
      ],
    })
  },
}
export default ownedGearList
