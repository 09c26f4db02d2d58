/*
 * Prints a packing list for a sub-rental: a few facts on top, then one table for each group of
 * gear with a box to tick. Everything happens in `build`, which needs no other data than what it
 * is given. The parts that belong to a line are worked out by `partsOfLine` from the quantity of
 * that line and stand below its name, before the note.
 */
import type { ItemGroup, SubrentalDocumentLine } from '@/data/rental'
import { formatPdfPeriod } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import { partsOfLine } from '../handover/partsOfLine'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface SubrentalGearList {
  renter: string
  /** What the sub-rental or its project is called. */
  name: string
  start: string
  end: string
  /**
   * `quantity` is either a number, printed with a × behind it, or 'blanket', printed as a word. A
   * group gets a heading unless it is the only one and uncategorized.
   */
  groups: ItemGroup<Pick<SubrentalDocumentLine, 'name' | 'quantity' | 'note' | 'components'>>[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    subrentalGearList: SubrentalGearList
  }
}

/** What to pack: no prices, no serial numbers. */
const subrentalGearList: PdfDocument<SubrentalGearList> = {
  build: ({ renter, name, start, end, groups }, paper) => {
    const { t, locale, colors } = paper
    // An empty period leaves its fact without values.
    const period = formatPdfPeriod({ start, end }, locale)
    // Shared by the notes of groups and those of lines, so both look alike.
    const small = { fontSize: 8, color: colors.muted }
    // The title is the renter, else the name, else a general word. The name appears as a fact only
    // when the renter has taken the title: with renter A and name B, the title is A and the
    // production B; without a renter, B is the title and isn't repeated below.
    return paperDocument(paper, {
      kind: t('subrentals.document.gearList', 'Gear list'),
      title: renter || name || t('subrentals.nameless', 'Sub-rental'),
      content: [
        ...paperFacts(paper, [
          { label: t('subrentals.form.period', 'Period'), values: period ? [period] : [] },
          { label: t('subrentals.form.project', 'Production'), values: name && renter ? [name] : [] },
        ]),
        ...groups.flatMap((group) => [
          ...(groups.length > 1 || !group.isUncategorized
            ? [
                {
                  text: [...pdfRuns(group.name), ...pdfRuns(group.notes ? `   ${group.notes}` : '', small)],
                  bold: true,
                  fontSize: 11,
                  color: colors.category,
                  margin: [0, 4, 0, 2] as [number, number, number, number],
                  headlineLevel: 1,
                },
              ]
            : []),
          paperTable(
            paper,
            [
              { title: '', width: 14 },
              { title: t('subrentals.form.quantity', 'Quantity'), width: 54, align: 'right' },
              { title: t('subrentals.form.item', 'Item') },
            ],
            group.items.map(({ name: item, quantity, note, components = [] }) => [
              { text: pdfRuns('☐') },
              quantity === 'blanket'
                ? t('subrentals.paper.blanket', 'blanket')
                : `${formatQuantity(quantity, locale)}×`,
              {
                stack: [
                  { text: pdfRuns(item), bold: true },
                  ...partsOfLine(components, quantity, paper),
                  ...(note ? [{ text: pdfRuns(note), ...small }] : []),
                ],
              },
            ]),
          ),
        ]),
      ],
    })
  },
}
export default subrentalGearList
