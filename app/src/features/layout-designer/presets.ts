/*
 * Offers three ready-made layouts, each as a function that builds the blocks for a kind of paper.
 * Compact and detailed pass the standard blocks through withOptions, which lays new options over
 * blocks by kind and adds no block for a kind that is absent. applyPreset hands the result on as
 * the whole new list, so earlier changes to the blocks are replaced.
 */
import { type DocKind, defaultBlocks, type LayoutBlock } from '@/data/pdf-templates'

interface BothLanguages {
  de?: string
  en: string
}

export interface LayoutPreset {
  id: string
  label: BothLanguages
  description: BothLanguages
  blocksFor: (docKind: DocKind) => LayoutBlock[]
}

/** Changes the options of blocks of one kind. */
const withOptions = (
  blocks: LayoutBlock[],
  options: { [Kind in LayoutBlock['kind']]?: object },
): LayoutBlock[] => blocks.map((block) => ({ ...block, ...options[block.kind] }) as LayoutBlock)

/** All begin with the standard blocks of a paper, so each has what that one needs. */
export const layoutPresets: readonly LayoutPreset[] = [
  {
    id: 'classic',
    label: { de: 'Klassisch', en: 'Classic' },
    description: {
      de: 'Angaben rechts neben der Anschrift, ruhige Tabelle.',
      en: 'Particulars on the right, a calm table.',
    },
    blocksFor: defaultBlocks,
  },
  {
    id: 'compact',
    label: { de: 'Kompakt', en: 'Compact' },
    description: {
      de: 'Viele Positionen auf einer Seite.',
      en: 'Many lines on one page.',
    },
    // The project block goes, and documentMeta shows the name of the project instead. Options are
    // merged one level deep: the style given here replaces the whole style of a block, not just
    // its margin or font size.
    blocksFor: (docKind) =>
      withOptions(
        defaultBlocks(docKind).filter(({ kind }) => kind !== 'projectMetadata'),
        {
          header: { logoSize: 'small', style: { marginBottom: 6 } },
          documentMeta: { showProjectName: true },
          lineItemTable: { zebraStripes: true, style: { fontSize: 8 } },
        },
      ),
  },
  {
    id: 'detailed',
    label: { de: 'Ausführlich', en: 'Detailed' },
    description: {
      de: 'Mit Rabatt und Steuersatz je Position und Zwischensummen.',
      en: 'Discount and VAT rate of each line, with subtotals.',
    },
    // For a delivery note the condition is false and spreads to nothing, so its table keeps the
    // standard columns.
    blocksFor: (docKind) =>
      withOptions(defaultBlocks(docKind), {
        documentMeta: { showContactPerson: true },
        projectMetadata: { showProjectCode: true, showShootingDates: true },
        ...(docKind !== 'deliveryNote' && {
          lineItemTable: {
            columns: [
              'position',
              'description',
              'quantity',
              'unit',
              'unitPrice',
              'lineDiscount',
              'taxRate',
              'lineNet',
            ],
            showSubtotalAfterEachGroup: true,
          },
        }),
      }),
  },
]
