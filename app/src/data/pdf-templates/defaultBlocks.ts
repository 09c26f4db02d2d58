import type { PdfTemplate } from '@/data/records/pdfTemplates'
import type { BlockKind, BlockOf, BlockOptions, LayoutBlock } from './blocks'

export type DocKind = NonNullable<PdfTemplate['docKind']>

export const docKinds: readonly DocKind[] = [
  'invoice',
  'quote',
  'orderConfirmation',
  'deliveryNote',
  'mahnung',
]

const make = <Kind extends BlockKind>(kind: Kind, options: BlockOptions[Kind], id: string = kind) =>
  ({ id, kind, ...options }) as BlockOf<Kind> as LayoutBlock

/** What a new block of each kind begins with. */
export const blockDefaults: { [Kind in BlockKind]: BlockOptions[Kind] } = {
  header: { showCompanyName: true, showInvoiceNumber: false, logoSize: 'medium' },
  address: { showSenderLine: true, showOperatorAddress: false },
  documentMeta: {
    showDocumentNumber: true,
    showDocumentDate: true,
    showServiceDate: true,
    showDueDate: true,
    showCustomerNumber: true,
    showCustomerReference: true,
    showCustomerVatId: true,
    showContactPerson: false,
    showProjectName: false,
    alignment: 'right',
  },
  projectMetadata: { showProjectName: true, showProjectCode: false, showShootingDates: false },
  customText: { text: { de: '', en: '' } },
  mahnungLetterBody: {},
  lineItemTable: {
    columns: ['position', 'description', 'quantity', 'unit', 'unitPrice', 'lineNet'],
    showSubtotalAfterEachGroup: false,
    showAlternativePositions: true,
    zebraStripes: false,
  },
  skontoNote: {},
  totals: {},
  signature: {
    fieldLabel: { de: 'Datum / Unterschrift', en: 'Date / Signature' },
    showOperatorSignaturePreview: false,
  },
  watermark: { text: { de: 'KOPIE', en: 'COPY' } },
  footer: { showCompanyLegal: true, showPageNumbers: true },
}

export const newBlock = (kind: BlockKind, id: string): LayoutBlock =>
  make(kind, structuredClone(blockDefaults[kind]), id)

const bankDetails = make(
  'customText',
  {
    text: {
      de: 'Bitte überweisen Sie {{invoice.total}} bis {{invoice.dueDate}} auf {{profile.iban}}, Verwendungszweck {{invoice.number}}.',
      en: 'Please transfer {{invoice.total}} by {{invoice.dueDate}} to {{profile.iban}}, reference {{invoice.number}}.',
    },
  },
  'bankDetails',
)

const order: Readonly<Record<DocKind, readonly (BlockKind | LayoutBlock)[]>> = {
  invoice: [
    ...([
      'header',
      'address',
      'documentMeta',
      'projectMetadata',
      'lineItemTable',
      'skontoNote',
      'totals',
    ] as const),
    ...[bankDetails, 'footer' as const],
  ],
  quote: [
    ...(['header', 'address', 'documentMeta', 'projectMetadata', 'lineItemTable', 'totals'] as const),
    ...(['signature', 'footer'] as const),
  ],
  orderConfirmation: [
    ...([
      'header',
      'address',
      'documentMeta',
      'projectMetadata',
      'lineItemTable',
      'totals',
      'footer',
    ] as const),
  ],
  deliveryNote: [
    'header',
    'address',
    'documentMeta',
    'projectMetadata',
    'lineItemTable',
    'signature',
    'footer',
  ],
  mahnung: ['header', 'address', 'documentMeta', 'mahnungLetterBody', 'footer'],
}

/** A delivery note names no prices. */
const deliveredColumns = {
  columns: ['position', 'description', 'quantity', 'unit'],
} satisfies BlockOptions['lineItemTable']

/** The law wants to know whom the tax office knows by it. */
const taxIds = {
  text: { de: '{{profile.taxIds}}', en: '{{profile.taxIds}}' },
} satisfies BlockOptions['footer']

/** What a paper of this kind begins with. */
export const defaultBlocks = (docKind: DocKind): LayoutBlock[] =>
  order[docKind].map((part) => {
    if (typeof part !== 'string') return structuredClone(part)
    const own =
      docKind === 'deliveryNote' && part === 'lineItemTable'
        ? deliveredColumns
        : docKind === 'invoice' && part === 'footer'
          ? taxIds
          : {}
    return { ...newBlock(part, part), ...own } as LayoutBlock
  })
