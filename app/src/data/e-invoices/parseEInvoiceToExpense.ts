import type { ExpenseSeed } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { nowIso } from '@/shared/utils/plain'
import { bookedDeposits } from './bookedDeposits'
import { documentsIn } from './documentsIn'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { findDuplicateExpense } from './findDuplicateExpense'
import { type FileInput, readFile, readXml } from './readFile'
import { type EInvoiceReview, toExpense } from './toExpense'
import { validateEn16931 } from './validateEn16931'

interface Options {
  mimeType?: string
  existingExpenses?: readonly Expense[]
  /** Which invoices of the file are taken; without it all. */
  isWanted?: (document: EInvoiceDocument) => boolean
  /** Whether an invoice is taken that is in the books already. */
  force?: boolean
  /** How the file came, such as "upload" or "email". */
  sourceChannel?: string
  ownVatId?: string
  now?: string
}

interface Parsed {
  status: 'parsed'
  format: EInvoiceDocument['_format']
  documentType: EInvoiceDocument['documentType']
  canonical: EInvoiceDocument
  expenseInput: ExpenseSeed
  review: EInvoiceReview
  rawXml: string
  /** What further invoices of the same file cost, but for those that are in the books already. */
  others?: readonly ExpenseSeed[]
  forcedDuplicate?: true
  duplicateOf?: string
}

export type ExpenseReading =
  | Parsed
  | {
      status: 'duplicate'
      format: EInvoiceDocument['_format']
      duplicateOf: string
      canonical: EInvoiceDocument
    }
  /** People or a scanner have to read it. */
  | { status: 'unparsed'; format: 'pdf' | 'image' }
  | {
      status: 'unsupported'
      format: 'xml' | 'pdf' | 'none'
      reason: 'not-a-recognized-e-invoice' | 'parse-failed'
      /** What a draft says whose figures nobody can read. */
      expenseInput?: ExpenseSeed
    }

/** Makes the draft of an expense of a supplier's invoice. What can't be read is an answer, never an error. */
export async function parseEInvoiceToExpense(
  input: FileInput,
  {
    mimeType,
    existingExpenses,
    isWanted = () => true,
    force,
    sourceChannel,
    ownVatId,
    now = nowIso(),
  }: Options = {},
): Promise<ExpenseReading> {
  const file = await readFile(input, mimeType)
  if (file.kind === 'pdf' || file.kind === 'image') return { status: 'unparsed', format: file.kind }
  if (file.kind === 'tooLong') return { status: 'unsupported', format: 'xml', reason: 'parse-failed' }
  if (file.kind !== 'xml')
    return { status: 'unsupported', format: 'none', reason: 'not-a-recognized-e-invoice' }
  const readings = [file.xml, ...(file.others ?? [])].map(readXml)
  const all = documentsIn(readings).filter(isWanted)
  const [earliest] = all
  if (!earliest) {
    const [otherVersion] = readings.flatMap((reading) =>
      'fault' in reading ? (reading.otherVersion ?? []) : [],
    )
    const eInvoice = { format: 'facturae', profile: otherVersion ?? '', isUnread: true }
    return {
      status: 'unsupported',
      format: file.format,
      reason: 'parse-failed',
      ...(otherVersion && { expenseInput: { eInvoice } }),
    }
  }
  const isNew = (one: EInvoiceDocument) => force || !findDuplicateExpense(one, existingExpenses).duplicateOf
  const [first = earliest, ...others] = all.filter(isNew)
  const canonical = { ...first, validationWarnings: validateEn16931(first) }
  const { _format: format, documentType } = canonical
  const { duplicateOf } = findDuplicateExpense(canonical, existingExpenses)
  if (duplicateOf && !force) return { status: 'duplicate', format, duplicateOf, canonical }
  const draftOf = (one: EInvoiceDocument) =>
    toExpense(one, { sourceChannel, ownVatId, now, deposits: bookedDeposits(one, existingExpenses) })
  return {
    status: 'parsed',
    format,
    documentType,
    canonical,
    ...draftOf(canonical),
    rawXml: canonical.rawXml ?? file.xml,
    ...(others.length > 0 && {
      others: others.map((other) => draftOf(other).expenseInput),
    }),
    ...(duplicateOf && { forcedDuplicate: true as const, duplicateOf }),
  }
}
