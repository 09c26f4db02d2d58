/** A text in the languages of papers; where one is empty, the other one stands in. */
export interface I18nText {
  de?: string
  en?: string
}

export const blockKinds = [
  'header',
  'address',
  'documentMeta',
  'projectMetadata',
  'customText',
  'mahnungLetterBody',
  'lineItemTable',
  'skontoNote',
  'totals',
  'payment',
  'signature',
  'watermark',
  'footer',
] as const

export type BlockKind = (typeof blockKinds)[number]

export const lineColumns = [
  'position',
  'description',
  'quantity',
  'unit',
  'unitPrice',
  'lineDiscount',
  'taxRate',
  'lineNet',
] as const

export type LineColumn = (typeof lineColumns)[number]

export interface BlockStyle {
  /** The size in points, like all measures here. */
  fontSize?: number
  color?: string
  alignment?: 'left' | 'center' | 'right'
  marginTop?: number
  marginBottom?: number
}

interface BaseBlock {
  id: string
  /** When the block shows; without this it always does. */
  visibility?: { customerType?: 'business' | 'consumer'; countryCode?: string[]; minLineCount?: number }
  /** Wins over the design of the page. */
  style?: BlockStyle
}

/** What each kind of block can be told. */
export interface BlockOptions {
  header: {
    showCompanyName?: boolean
    showInvoiceNumber?: boolean
    logoSize?: 'small' | 'medium' | 'large'
    rightColumnText?: I18nText
  }
  address: { showSenderLine?: boolean; showOperatorAddress?: boolean }
  documentMeta: {
    showDocumentNumber?: boolean
    showDocumentDate?: boolean
    showServiceDate?: boolean
    showDueDate?: boolean
    showCustomerNumber?: boolean
    showCustomerReference?: boolean
    showCustomerVatId?: boolean
    showContactPerson?: boolean
    showProjectName?: boolean
    alignment?: 'left' | 'right'
  }
  projectMetadata: { showProjectName?: boolean; showProjectCode?: boolean; showShootingDates?: boolean }
  customText: { text?: I18nText }
  mahnungLetterBody: object
  lineItemTable: {
    columns?: LineColumn[]
    showSubtotalAfterEachGroup?: boolean
    showAlternativePositions?: boolean
    zebraStripes?: boolean
  }
  skontoNote: { formatTemplate?: I18nText }
  totals: object
  /** How to pay, with the code for banking apps. */
  payment: object
  signature: { fieldLabel?: I18nText; showOperatorSignaturePreview?: boolean }
  watermark: { text?: I18nText }
  footer: { text?: I18nText; showCompanyLegal?: boolean; showPageNumbers?: boolean }
}

export type BlockOf<Kind extends BlockKind> = BaseBlock & { kind: Kind } & BlockOptions[Kind]

/** A part of a paper, as the designer arranges it. */
export type LayoutBlock = { [Kind in BlockKind]: BlockOf<Kind> }[BlockKind]

/** Newer versions may know more kinds: those are kept, and printed by them alone. */
export const isKnownBlock = (block: { kind?: unknown } | null | undefined): block is LayoutBlock =>
  blockKinds.some((kind) => kind === block?.kind)
