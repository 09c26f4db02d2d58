/*
 * Turns one staged file and a category into something the application keeps: an expense with the
 * file attached, a brief import for a project, or the photo of an owned item. `routeSharedFile`
 * picks the route and passes on the handles, through which the routes reach the lists and services
 * of the rest. Both expense routes check their handles, build the expense, keep the file under its
 * id and only then change the list. A route that lacks its file or a required handle rejects
 * before it changes anything. The staged file itself isn't removed by any of them.
 */
import { addExpense, buildExpense, type ExpenseSeed } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { stableId } from '@/shared/utils/stableId'
import { keepReceipt } from '../receipts/services/receiptFiles'
import { classifySharedFile, safeMimeType } from './fileKinds'
import type { StagedFile } from './shareStaging'

export const shareCategories = ['receipt', 'bill', 'callSheet', 'gearPhoto'] as const
export type ShareCategory = (typeof shareCategories)[number]

export type CallSheetTarget = { kind: 'existing'; projectId: string } | { kind: 'new'; name: string }
export interface GearPhotoTarget {
  itemId: string
}
/**
 * The two kinds share no field that tells them apart, so `routeSharedFile` looks for the key
 * `kind` or `itemId`.
 */
export type ShareTarget = CallSheetTarget | GearPhotoTarget

/** What an electronic invoice says, as its reader answers it. */
export interface InvoiceReading {
  status: 'parsed' | 'duplicate' | 'unparsed' | 'unsupported'
  expenseInput?: ExpenseSeed
  /** Further invoices of the same file. */
  others?: readonly ExpenseSeed[]
}

/** Changes single records in the newest list, and settles once that is kept on the device. */
type ChangeList<T> = (update: (list: readonly T[]) => T[]) => Promise<void> | void

/** What the routers need of the rest. A category whose part is missing isn't offered. */
export interface ShareHandles {
  currentUid?: string | null
  /**
   * Only read, to let the invoice reader find duplicates. Writing goes through `setExpenses`,
   * which works on the newest list instead of this one.
   */
  expenses?: readonly Expense[]
  setExpenses?: ChangeList<Expense>
  readInvoice?: (
    bytes: ArrayBuffer,
    options: { mimeType: string; existingExpenses: readonly Expense[] },
  ) => Promise<InvoiceReading> | InvoiceReading
  uploadGearImage?: (file: File, itemId: string, uid: string) => Promise<string>
  updateOwnedItem?: (id: string, fields: Pick<OwnedGearItem, 'photo_url'>) => Promise<void> | void
  createProject?: (draft: { name: string }) => { id: string } | Promise<{ id: string }>
  requestBriefImport?: (request: {
    projectId: string
    file: File
    sourceName: string
  }) => Promise<void> | void
}

/**
 * The blob may be missing here; each route checks it and throws its own message.
 */
type Shared = Pick<StagedFile, 'name' | 'mimeType'> & { blob?: Blob | null }

/**
 * The type comes from `safeMimeType`, not straight from the sender: "x.pdf" sent as text/html
 * becomes application/pdf. The blob's own type counts only where none was declared.
 */
const fileOf = ({ blob, name, mimeType }: Shared & { blob: Blob }) =>
  new File([blob], name, { type: safeMimeType(name, mimeType || blob.type) })

/** Keeps the file, and adds the expense that shows it. */
async function addWithFile(
  expense: Expense,
  blob: Blob,
  setExpenses: NonNullable<ShareHandles['setExpenses']>,
) {
  // The file comes first: if it can't be kept, no expense appears that points to nothing. What
  // `keepReceipt` returns overrides fields of the same name in the expense.
  const row = { ...expense, ...(await keepReceipt(blob, expense.id)) }
  await setExpenses((latest) => addExpense(latest, row))
  return row.id
}

/**
 * Returns the three values with their empty cases ruled out, so that callers can use them without
 * further checks.
 */
function expectExpenseHandles({ currentUid, setExpenses }: ShareHandles, blob: Blob | null | undefined) {
  const source = 'stageExpenseFromSharedFile'
  if (!blob) throw new Error(`${source}: no file`)
  if (!currentUid) throw new Error(`${source}: missing currentUid`)
  if (!setExpenses) throw new Error(`${source}: setExpenses is required`)
  return { blob, currentUid, setExpenses }
}

/** A draft with the file attached, for somebody to fill in. */
export async function stageExpenseFromSharedFile({
  stagedFile,
  isVendorBill = false,
  ...handles
}: ShareHandles & { stagedFile: Shared; isVendorBill?: boolean }) {
  // `owner` is what remains after the blob and the setter are taken out: the `currentUid` that
  // `buildExpense` needs.
  const { blob, setExpenses, ...owner } = expectExpenseHandles(handles, stagedFile.blob)
  const expense = buildExpense({ kind: 'receipt', ...(isVendorBill && { isVendorBill }) }, owner)
  return { expenseId: await addWithFile(expense, blob, setExpenses), isVendorBill }
}

interface RoutedBill {
  expenseId: string | null
  /** The expenses of further invoices in the same file. */
  furtherIds?: readonly string[]
  isVendorBill: true
  parsed: boolean
  status: InvoiceReading['status']
}

/** A draft with what the electronic invoice says. One that is in the books already adds nothing. */
export async function routeVendorBill({
  stagedFile,
  readInvoice,
  expenseId: id,
  ...handles
}: ShareHandles & {
  stagedFile: Shared
  /** The id of the expense, where several devices may make it of one file. */
  expenseId?: string
}): Promise<RoutedBill> {
  const { blob, setExpenses, ...owner } = expectExpenseHandles(handles, stagedFile.blob)
  // Without a reader the whole call is skipped, the reading of the bytes included, and `reading`
  // stays undefined. The bill then becomes a plain draft.
  const reading = await readInvoice?.(await blob.arrayBuffer(), {
    mimeType: stagedFile.mimeType,
    existingExpenses: handles.expenses ?? [],
  })
  // Leaves before the file is kept, so a duplicate adds neither a receipt nor an expense.
  if (reading?.status === 'duplicate')
    return { expenseId: null, isVendorBill: true, parsed: false, status: reading.status }
  const input = reading?.expenseInput
  // What the invoice says is spread last and wins over the two defaults. Without a reading nothing
  // is spread, and a draft marked as a vendor bill remains.
  const built = buildExpense({ kind: 'receipt', isVendorBill: true, ...input }, owner)
  // The given id has to be in place before `addWithFile`, which keeps the receipt under the id of
  // the expense.
  const expense = id ? { ...built, id } : built
  const expenseId = await addWithFile(expense, blob, setExpenses)
  const furtherIds: string[] = []
  // Each further invoice gets its own expense and its own kept file, one after another. With the
  // id "x", two others take their ids from "x invoice 1" and "x invoice 2", so a second device
  // that reads them in the same order arrives at the same ids.
  for (const [index, other] of (reading?.others ?? []).entries()) {
    const further = buildExpense({ kind: 'receipt', isVendorBill: true, ...other }, owner)
    // Several devices may read one file.
    const itsId = id ? stableId(`${id} invoice ${index + 1}`) : further.id
    furtherIds.push(await addWithFile({ ...further, id: itsId }, blob, setExpenses))
  }
  return {
    expenseId,
    ...(furtherIds.length > 0 && { furtherIds }),
    isVendorBill: true,
    parsed: reading?.status === 'parsed',
    status: reading?.status ?? 'unparsed',
  }
}

export async function routeCallSheet({
  stagedFile,
  target,
  createProject,
  requestBriefImport,
}: Pick<ShareHandles, 'createProject' | 'requestBriefImport'> & {
  stagedFile: Shared
  target: CallSheetTarget
}) {
  const { blob, name } = stagedFile
  if (!blob) throw new Error('routeCallSheet: no file')
  if (!requestBriefImport) throw new Error('routeCallSheet: requestBriefImport not provided')
  let projectId: string
  // The import handle is checked before this, so that no project is created that nothing could be
  // imported into. A name of blanks only becomes "Untitled project".
  if (target.kind === 'new') {
    if (!createProject) throw new Error('routeCallSheet: createProject not provided for a new project')
    projectId = (await createProject({ name: target.name.trim() || 'Untitled project' })).id
  } else projectId = target.projectId
  // Also stops the empty `projectId` that `routeSharedFile` passes when no project was chosen.
  if (!projectId) throw new Error('routeCallSheet: could not resolve a target project')
  await requestBriefImport({ projectId, file: fileOf({ ...stagedFile, blob }), sourceName: name })
  return { projectId }
}

export async function routeGearPhoto({
  stagedFile,
  itemId,
  uid,
  uploadGearImage,
  updateOwnedItem,
}: Pick<ShareHandles, 'uploadGearImage' | 'updateOwnedItem'> & {
  stagedFile: Shared
  itemId: string
  uid: string
}) {
  const { blob } = stagedFile
  if (!blob) throw new Error('routeGearPhoto: no file')
  if (!itemId) throw new Error('routeGearPhoto: missing itemId')
  if (!uploadGearImage || !updateOwnedItem) throw new Error('routeGearPhoto: gear services not provided')
  // Upload first, then the record: a failed upload leaves the item with the photo it had.
  const photoUrl = await uploadGearImage(fileOf({ ...stagedFile, blob }), itemId, uid)
  await updateOwnedItem(itemId, { photo_url: photoUrl })
  return { itemId, photoUrl }
}

/** PDFs can carry an invoice that programs read. */
const mayHoldInvoice = ({ name, mimeType }: Shared) =>
  ['invoice', 'pdf'].includes(classifySharedFile(name, mimeType))

/** Hands a shared file to the part of the application that it is for. */
export async function routeSharedFile({
  stagedFile,
  category,
  target,
  handles,
}: {
  stagedFile: Shared
  category: string
  target?: ShareTarget | null | undefined
  handles: ShareHandles
}) {
  switch (category) {
    case 'receipt':
      return stageExpenseFromSharedFile({ ...handles, stagedFile })
    case 'bill':
      // Only a PDF or an invoice file goes to the reader. A photo of a bill becomes a draft that
      // is marked as a vendor bill.
      return mayHoldInvoice(stagedFile)
        ? routeVendorBill({ ...handles, stagedFile })
        : stageExpenseFromSharedFile({ ...handles, stagedFile, isVendorBill: true })
    case 'callSheet':
      // A missing target, or one meant for a gear photo, turns into an empty project id, which
      // `routeCallSheet` refuses.
      return routeCallSheet({
        ...handles,
        stagedFile,
        target: target && 'kind' in target ? target : { kind: 'existing', projectId: '' },
      })
    case 'gearPhoto':
      // The same here: without an `itemId` in the target, `routeGearPhoto` gets an empty one and
      // throws.
      return routeGearPhoto({
        ...handles,
        stagedFile,
        itemId: target && 'itemId' in target ? target.itemId : '',
        uid: handles.currentUid ?? '',
      })
    default:
      throw new Error(`routeSharedFile: unknown category "${category}"`)
  }
}
