/*
 * Gives the layout designer its translated words for paper kinds, block kinds, customer types and
 * table columns, and describes which inputs the inspector shows for each block. The labels come
 * from functions that take the translate function, so a change of language shows as soon as the
 * caller calls them again. Each call builds a fresh object, so a caller that needs a stable
 * reference has to memoise it, as useLayoutSectionsModel does. optionFields takes the column names
 * from columnLabels, and its return type ties each option name to an option that the block really
 * has.
 */
import {
  type BlockKind,
  type BlockOptions,
  type DocKind,
  type LineColumn,
  lineColumns,
} from '@/data/pdf-templates'
import type { Translate } from '@/i18n'

/**
 * Record makes the compiler demand a label as soon as DocKind gains a member. The key of the
 * record and the key of the translation may differ: mahnung is looked up as invoice.pdf.reminder,
 * so neither can be derived from the other.
 */
export const docKindLabels = (t: Translate): Record<DocKind, string> => ({
  invoice: t('invoice.pdf.invoice', 'Invoice'),
  quote: t('invoice.pdf.quote', 'Quote'),
  orderConfirmation: t('invoice.pdf.orderConfirmation', 'Order confirmation'),
  deliveryNote: t('invoice.pdf.deliveryNote', 'Delivery note'),
  mahnung: t('invoice.pdf.reminder', 'Reminder'),
})

/**
 * The order of the entries has no effect on what is listed: useLayoutSectionsModel follows the
 * blocks of the layout for the parts in use and blockKinds for those on offer, and only looks the
 * words up here.
 */
export const blockLabels = (t: Translate): Record<BlockKind, string> => ({
  header: t('layoutDesigner.block.header', 'Letterhead'),
  address: t('layoutDesigner.block.address', 'Address'),
  documentMeta: t('layoutDesigner.block.documentMeta', 'Number and dates'),
  projectMetadata: t('layoutDesigner.block.projectMetadata', 'Project'),
  customText: t('layoutDesigner.block.customText', 'Text'),
  mahnungLetterBody: t('layoutDesigner.block.mahnungLetterBody', 'Letter'),
  lineItemTable: t('layoutDesigner.block.lineItemTable', 'Lines'),
  skontoNote: t('layoutDesigner.block.skontoNote', 'Early payment'),
  totals: t('layoutDesigner.block.totals', 'Totals'),
  payment: t('layoutDesigner.block.payment', 'Payment details'),
  signature: t('layoutDesigner.block.signature', 'Signature'),
  watermark: t('layoutDesigner.block.watermark', 'Watermark'),
  footer: t('layoutDesigner.block.footer', 'Footer'),
})

/**
 * No return type is declared, so a new customer type is not missed here but where
 * useLayoutSectionsModel indexes the result with it. A block for 'consumer' is marked there with
 * 'Private persons'.
 */
export const customerLabels = (t: Translate) => ({
  business: t('layoutDesigner.visibility.business', 'Businesses'),
  consumer: t('layoutDesigner.visibility.consumer', 'Private persons'),
})

/**
 * Must cover every column, because optionFields looks up each member of lineColumns here. The
 * order in which the inspector offers the columns is that of lineColumns, not the one below.
 */
export const columnLabels = (t: Translate): Record<LineColumn, string> => ({
  position: t('layoutDesigner.column.position', 'Position'),
  description: t('layoutDesigner.column.description', 'Description'),
  quantity: t('layoutDesigner.column.quantity', 'Quantity'),
  unit: t('layoutDesigner.column.unit', 'Unit'),
  unitPrice: t('layoutDesigner.column.unitPrice', 'Unit price'),
  lineDiscount: t('layoutDesigner.column.lineDiscount', 'Discount'),
  taxRate: t('layoutDesigner.column.taxRate', 'VAT rate'),
  lineNet: t('layoutDesigner.column.lineNet', 'Net amount'),
})

/** How the inspector edits one option of a block. */
export type OptionField =
  | { option: string; label: string; kind: 'switch' | 'text' }
  | { option: string; label: string; kind: 'choice'; choices: Record<string, string> }
  | { option: string; label: string; kind: 'columns'; choices: Record<string, string> }

/**
 * Has an entry for every kind of block, so one without options needs an empty list, as totals
 * does. The intersection narrows option from any string to the names that this block knows, and "&
 * string" drops the number and symbol keys that keyof may yield. Only the name is checked: whether
 * an option is a switch or a text has to be matched by hand.
 */
type Fields = { [Kind in BlockKind]: (OptionField & { option: keyof BlockOptions[Kind] & string })[] }

/**
 * The type parameter keeps the name as a literal: switchFor('zebraStripes', …) has the option type
 * 'zebraStripes', not string, which Fields would reject. "as const" does the same for kind, by
 * which the members of OptionField are told apart.
 */
const switchFor = <Option extends string>(option: Option, label: string) => ({
  option,
  label,
  kind: 'switch' as const,
})
/**
 * Keeps the literal types in the same way, for options that hold free text. Options with a fixed
 * set of values are written out in optionFields, since they carry their choices as well.
 */
const textFor = <Option extends string>(option: Option, label: string) => ({
  option,
  label,
  kind: 'text' as const,
})

/** What each kind of block can be told, in the order of the inspector. */
export const optionFields = (t: Translate): Fields => ({
  header: [
    switchFor('showCompanyName', t('layoutDesigner.option.showCompanyName', 'Name of the business')),
    switchFor('showInvoiceNumber', t('layoutDesigner.option.showInvoiceNumber', 'Number of the document')),
    {
      option: 'logoSize',
      label: t('layoutDesigner.option.logoSize', 'Logo'),
      kind: 'choice',
      choices: {
        small: t('layoutDesigner.size.small', 'Small'),
        medium: t('layoutDesigner.size.medium', 'Medium'),
        large: t('layoutDesigner.size.large', 'Large'),
      },
    },
    textFor('rightColumnText', t('layoutDesigner.option.rightColumnText', 'Text on the right')),
  ],
  address: [
    switchFor('showSenderLine', t('layoutDesigner.option.showSenderLine', 'Your address above it')),
    switchFor(
      'showOperatorAddress',
      t('layoutDesigner.option.showOperatorAddress', 'Your address on the right'),
    ),
  ],
  documentMeta: [
    switchFor('showDocumentNumber', t('layoutDesigner.option.showDocumentNumber', 'Number')),
    switchFor('showDocumentDate', t('layoutDesigner.option.showDocumentDate', 'Date')),
    switchFor('showServiceDate', t('layoutDesigner.option.showServiceDate', 'Period of service')),
    switchFor('showDueDate', t('layoutDesigner.option.showDueDate', 'Due date')),
    switchFor('showCustomerNumber', t('layoutDesigner.option.showCustomerNumber', 'Customer number')),
    switchFor('showCustomerReference', t('layoutDesigner.option.showCustomerReference', 'Their reference')),
    switchFor('showCustomerVatId', t('layoutDesigner.option.showCustomerVatId', 'Their VAT ID')),
    switchFor('showContactPerson', t('layoutDesigner.option.showContactPerson', 'Your contact person')),
    switchFor('showProjectName', t('layoutDesigner.option.showProjectName', 'Project')),
    {
      option: 'alignment',
      label: t('layoutDesigner.option.alignment', 'Side'),
      kind: 'choice',
      choices: {
        left: t('layoutDesigner.align.left', 'Left'),
        right: t('layoutDesigner.align.right', 'Right'),
      },
    },
  ],
  projectMetadata: [
    switchFor('showProjectName', t('layoutDesigner.option.showProjectName', 'Project')),
    switchFor('showProjectCode', t('layoutDesigner.option.showProjectCode', 'Code')),
    switchFor('showShootingDates', t('layoutDesigner.option.showShootingDates', 'Shooting dates')),
  ],
  customText: [textFor('text', t('layoutDesigner.option.text', 'Text'))],
  mahnungLetterBody: [],
  lineItemTable: [
    {
      option: 'columns',
      label: t('layoutDesigner.option.columns', 'Columns'),
      kind: 'columns',
      choices: Object.fromEntries(lineColumns.map((column) => [column, columnLabels(t)[column]])),
    },
    switchFor(
      'showSubtotalAfterEachGroup',
      t('layoutDesigner.option.groupSums', 'Subtotal after each group'),
    ),
    switchFor('showAlternativePositions', t('layoutDesigner.option.alternatives', 'Lines to choose from')),
    switchFor('zebraStripes', t('layoutDesigner.option.zebraStripes', 'Shade every other line')),
  ],
  skontoNote: [textFor('formatTemplate', t('layoutDesigner.option.ownText', 'Own text'))],
  totals: [],
  payment: [],
  signature: [
    textFor('fieldLabel', t('layoutDesigner.option.fieldLabel', 'Below the line')),
    switchFor('showOperatorSignaturePreview', t('layoutDesigner.option.ownSignature', 'Your signature')),
  ],
  watermark: [textFor('text', t('layoutDesigner.option.text', 'Text'))],
  footer: [
    textFor('text', t('layoutDesigner.option.text', 'Text')),
    switchFor('showCompanyLegal', t('layoutDesigner.option.showCompanyLegal', 'Legal notice')),
    switchFor('showPageNumbers', t('layoutDesigner.option.showPageNumbers', 'Page numbers')),
  ],
})
