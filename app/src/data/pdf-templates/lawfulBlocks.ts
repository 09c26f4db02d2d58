/*
 * Checks the blocks of an invoice for required parts and completes them for printing. A part is
 * missing when no block of its kind passes its check; blocks that fall short are then mended in
 * place, absent ones are inserted, and the seller's tax number is added when no block names it.
 * Other papers skip the check and only lose blocks of unknown kinds.
 */
import { type BlockKind, type BlockOf, isKnownBlock, type LayoutBlock } from './blocks'
import { blockDefaults, type DocKind } from './defaultBlocks'

/** A paper without its particulars gets them, behind the address. */
export function ensureDocumentMetaBlock(blocks: readonly LayoutBlock[] | null | undefined): LayoutBlock[] {
  const list = [...(blocks ?? [])]
  if (list.some(({ kind }) => kind === 'documentMeta')) return list
  const block: LayoutBlock = {
    id: '__documentMeta_backfill__',
    kind: 'documentMeta',
    ...blockDefaults.documentMeta,
  }
  // Without an address findIndex gives -1, so the block goes to the front; with the address at
  // index 1 it goes to index 2.
  return list.toSpliced(list.findIndex(({ kind }) => kind === 'address') + 1, 0, block)
}

/** What the law asks for on an invoice. "taxNumber" is the seller's. */
export type LawfulPart = 'address' | 'documentMeta' | 'lineItemTable' | 'totals' | 'taxNumber'

const wholeMeta = { showDocumentNumber: true, showDocumentDate: true, showServiceDate: true }
const neededColumns = ['description', 'quantity', 'lineNet'] as const

const isWhole: { [Kind in LawfulPart]?: (block: never) => boolean } = {
  // An unset showSenderLine counts as shown, so the address falls short only when that is false
  // and the operator's address is off as well.
  address: ({ showSenderLine, showOperatorAddress }: BlockOf<'address'>) =>
    showSenderLine !== false || !!showOperatorAddress,
  // An unset flag counts as off here, unlike showSenderLine above.
  documentMeta: (block: BlockOf<'documentMeta'>) =>
    !!block.showDocumentNumber && !!block.showDocumentDate && !!block.showServiceDate,
  lineItemTable: ({ columns = [] }: BlockOf<'lineItemTable'>) =>
    neededColumns.every((column) => columns.includes(column)),
}

const namesTaxNumber = (block: LayoutBlock): boolean =>
  /\{\{\s*profile\.(taxNumber|vatId|taxIds)\s*\}\}/.test(JSON.stringify(block))

/** What a layout for invoices leaves out though the law asks for it: such papers get it all the same. */
export function missingByLaw(docKind: DocKind, blocks: readonly LayoutBlock[]): LawfulPart[] {
  if (docKind !== 'invoice') return []
  const parts: readonly Exclude<LawfulPart, 'taxNumber'>[] = [
    'address',
    'documentMeta',
    'lineItemTable',
    'totals',
  ]
  // One whole block of a kind is enough, even beside an incomplete one. Totals have no check of
  // their own, so being there suffices.
  const missing = parts.filter(
    (part) => !blocks.some((block) => block.kind === part && (isWhole[part]?.(block as never) ?? true)),
  )
  return [...missing, ...(blocks.some(namesTaxNumber) ? [] : (['taxNumber'] as const))]
}

const taxNumberBlock: LayoutBlock = {
  id: '__taxNumber_backfill__',
  kind: 'customText',
  text: { de: '{{profile.taxIds}}', en: '{{profile.taxIds}}' },
}

const mended: { [Kind in BlockKind]?: (block: never) => object } = {
  address: () => ({ showSenderLine: true }),
  documentMeta: () => wholeMeta,
  // Columns already there keep their order, and what is lacking goes to the end: quantity and
  // description become quantity, description, lineNet.
  lineItemTable: ({ columns = [] }: BlockOf<'lineItemTable'>) => ({
    columns: [...columns, ...neededColumns.filter((column) => !columns.includes(column))],
  }),
}

/** The blocks as they are printed: an own layout can't lose what the law asks for. Pass only those that show. */
export function lawfulBlocks(docKind: DocKind, blocks: readonly LayoutBlock[]): LayoutBlock[] {
  const missing = missingByLaw(docKind, blocks)
  const known = blocks.filter(isKnownBlock)
  const whole = known.map((block) =>
    missing.some((part) => part === block.kind)
      ? ({ ...block, ...mended[block.kind]?.(block as never) } as LayoutBlock)
      : block,
  )
  const lacks = (part: LawfulPart) => missing.includes(part) && !known.some(({ kind }) => kind === part)
  const add = (part: 'address' | 'lineItemTable' | 'totals'): LayoutBlock[] =>
    lacks(part) ? [{ id: `__${part}_backfill__`, kind: part, ...blockDefaults[part] } as LayoutBlock] : []
  const top = whole.findIndex(({ kind }) => kind === 'header') + 1
  const withAddress = whole.toSpliced(top, 0, ...add('address'))
  // The address has to be in place before this step, as the particulars go behind it: header and
  // lineItemTable become header, address, documentMeta, lineItemTable.
  const body = docKind === 'invoice' ? ensureDocumentMetaBlock(withAddress) : withAddress
  return [
    ...body,
    ...add('lineItemTable'),
    ...add('totals'),
    ...(missing.includes('taxNumber') ? [taxNumberBlock] : []),
  ]
}
