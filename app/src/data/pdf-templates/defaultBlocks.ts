/*
 * Builds the blocks that a paper starts with. The kind of paper picks a sequence of block kinds,
 * each becomes a block with a copy of its defaults, and two get options of their own on top: the
 * line table of delivery notes and the footer of invoices. Watermarks and custom texts stand in no
 * sequence, so a new layout has neither.
 */
import type { PdfTemplate } from '@/data/records/pdfTemplates'
import type { BlockKind, BlockOptions, LayoutBlock } from './blocks'

export type DocKind = NonNullable<PdfTemplate['docKind']>

export const docKinds: readonly DocKind[] = [
  'invoice',
  'quote',
  'orderConfirmation',
  'deliveryNote',
  'mahnung',
]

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
  payment: {},
  signature: {
    fieldLabel: { de: 'Datum / Unterschrift', en: 'Date / Signature' },
    showOperatorSignaturePreview: false,
  },
  watermark: { text: { de: 'KOPIE', en: 'COPY' } },
  footer: { showCompanyLegal: true, showPageNumbers: true },
}

/**
 * structuredClone copies nested values too: with a mere spread, new line tables would hold the
 * same columns array as the defaults, and a change to one would reach them all.
 */
export const newBlock = (kind: BlockKind, id: string): LayoutBlock =>
  ({ id, kind, ...structuredClone(blockDefaults[kind]) }) as LayoutBlock

const letterTop = ['header', 'address', 'documentMeta'] as const
const salesTop = [...letterTop, 'projectMetadata', 'lineItemTable'] as const

/**
 * The Record over DocKind keeps a new kind of paper from compiling until it has a sequence here.
 */
const order: Readonly<Record<DocKind, readonly BlockKind[]>> = {
  invoice: [...salesTop, 'skontoNote', 'totals', 'payment', 'footer'],
  quote: [...salesTop, 'totals', 'signature', 'footer'],
  orderConfirmation: [...salesTop, 'totals', 'footer'],
  deliveryNote: [...salesTop, 'signature', 'footer'],
  mahnung: [...letterTop, 'mahnungLetterBody', 'footer'],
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
  order[docKind].map((kind) => {
    const own =
      docKind === 'deliveryNote' && kind === 'lineItemTable'
        ? deliveredColumns
        : docKind === 'invoice' && kind === 'footer'
          ? taxIds
          : {}
    // The kind serves as the id, which is unique as long as no sequence names a kind twice. Own
    // options come last and replace whole fields: the invoice footer gains its text and keeps
    // showPageNumbers, the delivery note's table has 4 columns instead of 6.
    return { ...newBlock(kind, kind), ...own } as LayoutBlock
  })
