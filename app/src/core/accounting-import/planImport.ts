import {
  type ImportWarning,
  importSevdeskQuotes,
  readContacts,
  readExpenses,
  readInvoices,
  readQuotes,
  type SevdeskFile,
  type SevdeskMapping,
  type SevdeskTable,
} from '@/data/accounting/import'
import { actingUid } from '@/data/auth'
import type { RecordList } from '@/data/recordKind'
import { type Contact, contacts } from '@/data/records/contacts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { throughSteps } from '@/shared/utils/inSlices'
import { nowIso } from '@/shared/utils/plain'
import { getIssuer } from '../companies'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { getLoaded, loadRecords } from '../records'

type Imported = { id: string }

export interface ImportPlan {
  kind: RecordList<Imported>
  records: readonly Imported[]
  /** Fields that contacts get who are in the address book already. */
  additions: ReadonlyMap<string, Partial<Contact>>
  duplicates: number
  warnings: readonly ImportWarning[]
  /** Gross sums by year. */
  totals: ReadonlyMap<string, number>
}

export interface ImportFile {
  file: SevdeskFile
  table: SevdeskTable
  mapping: SevdeskMapping
  /** Ids of categories, by what the other program calls them. */
  categories: Readonly<Record<string, string>>
}

/** All that an import compares with. */
export const loadImportRecords = () =>
  Promise.all([invoices, expenses, customerQuotes].map((kind) => loadRecords(kind)))

const noAdditions: ImportPlan['additions'] = new Map()

/** What a file would bring. The preview shows it, and the import does it: nothing is written here. */
export async function planImport(
  { file, table, mapping, categories }: ImportFile,
  batchId: string,
  signal?: AbortSignal,
): Promise<ImportPlan> {
  await loadImportRecords()
  const context = { batchId, ownerUid: actingUid(), now: nowIso() }
  const known = getLoaded(contacts)
  const as = <T extends Imported>(kind: RecordList<T>, records: readonly T[]) => ({
    kind: kind as unknown as RecordList<Imported>,
    records: kind.refersTo?.companyId ? records.map(stampActive) : records,
    additions: noAdditions,
  })
  if (file === 'contacts') {
    const read = await throughSteps(readContacts(table, mapping, { ...context, contacts: known }), signal)
    return { ...read, ...as(contacts, read.records), additions: read.additions }
  }
  if (file === 'invoices') {
    const own = getLoaded(invoices).filter(belongsToActive)
    const read = await throughSteps(
      readInvoices(table, mapping, { ...context, contacts: known, invoices: own, seller: getIssuer() }),
      signal,
    )
    return { ...read, ...as(invoices, read.records) }
  }
  if (file === 'expenses') {
    const own = getLoaded(expenses).filter(belongsToActive)
    const read = await throughSteps(
      readExpenses(table, mapping, { ...context, expenses: own, categories }),
      signal,
    )
    return { ...read, ...as(expenses, read.records) }
  }
  const own = getLoaded(customerQuotes).filter(belongsToActive)
  const read = await throughSteps(
    readQuotes(table, mapping, { contacts: known, customerQuotes: own }),
    signal,
  )
  const { next } = importSevdeskQuotes({ ...context, mappedQuotes: read.records, customerQuotes: [] })
  return { ...read, ...as(customerQuotes, next.customerQuotes) }
}
