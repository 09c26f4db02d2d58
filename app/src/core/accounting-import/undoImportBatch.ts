import { type ImportBatch, isOfBatch } from '@/data/accounting/import'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { contactIdsReferencedByProject } from '@/data/contacts'
import { isLiveProject } from '@/data/projects'
import type { RecordList } from '@/data/recordKind'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type Contact, contacts } from '@/data/records/contacts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { expenses } from '@/data/records/expenses'
import { permitInvoiceRemoval, permitRemoval } from '@/data/records/guards/removalPermits'
import { invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { createBreather } from '@/shared/utils/inSlices'
import { loadBankRecords, unlinkPayments } from '../banking'
import { getAddressBook } from '../contacts'
import { getLoaded, getRecords, inOneStep, removeRecord } from '../records'
import { loadImportRecords } from './planImport'
import { forgetBatch } from './settings'

const sliceSize = 250
const quietly = { isAutomatic: true }

async function removeAll<T extends { id: string }>(
  kind: RecordList<T>,
  records: readonly T[],
  permit: (ids: readonly string[]) => void = () => {},
): Promise<void> {
  const breathe = createBreather()
  for (let start = 0; start < records.length; start += sliceSize) {
    const ids = records.slice(start, start + sliceSize).map(({ id }) => id)
    permit(ids)
    inOneStep(() => {
      for (const id of ids) removeRecord(kind, id, quietly)
    }, quietly)
    await breathe()
  }
}

/** People whom projects, rentals or papers that were written here name by now, and with whom others were merged. */
function contactsInUse(batchId: string): ReadonlySet<string | undefined> {
  const named = new Set<string | undefined>()
  const { find } = getAddressBook()
  const add = (id: string | null | undefined) => named.add(find(id)?.id)
  for (const project of getRecords(projects).filter(isLiveProject))
    contactIdsReferencedByProject(project).forEach(add)
  for (const rental of getRecords(rentalTransactions)) add(rental.contact_id)
  for (const invoice of getLoaded(invoices)) {
    if (!isImportedRecord(invoice)) add(invoice.customerSnapshot?.contactId)
  }
  for (const quote of getLoaded(customerQuotes)) {
    if (!isImportedRecord(quote)) add(quote.customerId)
  }
  for (const expense of getLoaded(expenses)) add(expense.vendorContactId)
  for (const contact of getRecords(contacts)) {
    if (!isOfBatch(contact, batchId)) add(contact.id)
  }
  return named
}

/**
 * Takes back what an import has brought, and nothing else. Contacts that somebody has come to need stay: answers them.
 * Payments that were linked to its documents are open again.
 */
export async function undoImportBatch(
  { id }: Pick<ImportBatch, 'id'>,
  description: string,
): Promise<Contact[]> {
  await Promise.all([loadImportRecords(), loadBankRecords()])
  const ofBatch = <T extends { importedFrom?: string; importBatchId?: string }>(records: readonly T[]) =>
    records.filter((record) => isOfBatch(record, id))
  const papers = ofBatch(getLoaded(invoices))
  const receipts = ofBatch(getLoaded(expenses))
  const quotes = ofBatch(getLoaded(customerQuotes))
  const people = ofBatch(getRecords(contacts))
  const gone = new Set([...papers, ...receipts].map((record) => record.id))
  const links = getLoaded(bankTransactionLinks).filter(({ entityId }) => gone.has(entityId))
  if (links.length) unlinkPayments(links, description)
  await removeAll(invoices, papers, permitInvoiceRemoval)
  await removeAll(expenses, receipts, (ids) => permitRemoval(expenses.key, ids))
  await removeAll(customerQuotes, quotes, (ids) => permitRemoval(customerQuotes.key, ids))
  const inUse = contactsInUse(id)
  await removeAll(
    contacts,
    people.filter((person) => !inUse.has(person.id)),
  )
  forgetBatch(id)
  return people.filter((person) => inUse.has(person.id))
}
