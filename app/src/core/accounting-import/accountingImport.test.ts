/*
 * Imports small CSV texts into a fresh storage and checks what undoing, merging and attaching
 * papers do to the records. The texts go through the real parser and mapping, and depend on each
 * other: the invoice names its customer by the number in the contact list. So contacts have to be
 * imported before invoices where the link between them matters.
 */
import { storageFactory } from 'opfs-mock'
import { beforeEach, expect, it, vi } from 'vitest'
import { parseSevdeskCsv, resolveMapping, type SevdeskFile } from '@/data/accounting/import'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { contacts } from '@/data/records/contacts'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { preferences } from '@/data/records/preferences'
import { projects } from '@/data/records/projects'
import { createStorageService } from '@/data/storageService'
import type { Project } from '@/types'
import { linkPayments, loadBankRecords } from '../banking'
import { addContact, getContacts, mergeContacts } from '../contacts'
import { addRecord, getLoaded, getRecord, getRecords, getSingle, loadRecords } from '../records'
import { connectStorage } from '../state'
import { attachPapers, findPaperMatches, runImport, undoImportBatch } from '.'

let service: ReturnType<typeof createStorageService>

// The returned function runs after each test and lets go of the storage service. Each test gets
// its own mocked file system, so no records carry over.
beforeEach(async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  for (const level of ['warn', 'info'] as const) vi.spyOn(console, level).mockReturnValue()
  service = createStorageService()
  await connectStorage(service)
  await loadBankRecords()
  return () => service.dispose()
})

/**
 * Takes the columns as resolveMapping finds them from the header, with no categories assigned, and
 * hands back the batch that undoing needs.
 */
const importText = async (file: SevdeskFile, text: string) => {
  const table = parseSevdeskCsv(text)
  const { mapping } = resolveMapping(file, table.header)
  return (await runImport({ file, table, mapping, categories: {} })).batch
}
const people = 'Kundennummer;Nachname;Vorname\n1;Falk;Ida\n2;Berg;Bo'
const sales =
  'Rechnungsnummer;Rechnungsdatum;Empfänger-KdNr;Betreff;Summe netto;Summe brutto\nRE-1;1.2.2025;1;Dreh;100;119'
const costs = 'Belegnummer;Belegdatum;Lieferant / Kunde;Brutto\nB-1;2.2.2025;Studio;119'

it('takes back what an import has brought, and nothing that came to be needed or was here before', async () => {
  // Carries a batch id that belongs to none of the imports below, so undoing them must leave it
  // alone.
  addRecord(contacts, { id: 'own', name: 'Own', importBatchId: 'x' })
  const batches = [await importText('contacts', people), await importText('invoices', sales)]
  const receipts = await importText('expenses', costs)
  // RE-1 is there already, so nothing is created. This fourth import adds no batch either, which
  // is why three are expected below.
  expect(await importText('invoices', sales)).toMatchObject({ created: 0 })
  const [invoice] = getLoaded(invoices)
  const ida = getRecords(contacts).find(({ name }) => name === 'Ida Falk')
  expect(invoice).toMatchObject({ customerSnapshot: { contactId: ida?.id }, status: 'sent' })
  expect(getSingle(preferences).accountingImport?.batches).toHaveLength(3)

  const lists = { categories: [], temporaryGear: [] }
  // From here on a project needs Ida, who came with the import. Nothing comes to need Bo, so he
  // can go.
  addRecord(projects, { id: 'p', name: 'Film', productionContactId: ida?.id, ...lists } as unknown as Project)
  addRecord(bankTransactions, { id: 'line', amount: 119, status: 'unmatched' } as BankTransaction)
  linkPayments([
    { transactionId: 'line', entityType: 'invoice', entityId: invoice?.id ?? '', allocatedAmount: 119 },
  ])
  expect(getRecord(bankTransactions, 'line')?.status).toBe('matched')

  const kept = []
  // Contacts are undone first, while the invoice still exists. What undoing had to leave in place
  // is collected from each batch.
  for (const batch of [...batches, receipts]) kept.push(...(await undoImportBatch(batch, 'back')))
  expect(kept.map(({ name }) => name)).toEqual(['Ida Falk'])
  expect(getRecords(contacts).map(({ name }) => name)).toEqual(['Own', 'Ida Falk'])
  expect([getLoaded(invoices), getLoaded(expenses), getLoaded(bankTransactionLinks)]).toEqual([[], [], []])
  // The payment link went with the invoice, so the bank line must be open again and not stay
  // matched to nothing.
  expect(getRecord(bankTransactions, 'line')?.status).toBe('unmatched')
  expect(getSingle(preferences).accountingImport?.batches).toEqual([])
  // Undoing also frees the number: the same text creates its invoice anew.
  expect(await importText('invoices', sales)).toMatchObject({ created: 1 })
})

it('keeps who was here before the import, also once they went into a contact that came with it', async () => {
  const own = addContact({ name: 'Bo' })
  const batch = await importText('contacts', people)
  const bo = getContacts().find(({ name }) => name === 'Bo Berg')?.id ?? ''
  // The contact from before goes into the imported one, which survives. Deleting the survivor with
  // its batch would lose somebody who was here before the import.
  await mergeContacts({ ops: [{ survivorId: bo, sourceIds: [own.id] }], idMap: new Map([[own.id, bo]]) })
  await undoImportBatch(batch, 'back')
  expect(getContacts().map(({ name }) => name)).toContain('Bo Berg')
})

it('keeps the PDFs of imported documents, also of receipts that no longer change', async () => {
  await importText('invoices', sales)
  await importText('expenses', costs)
  await Promise.all([loadRecords(invoices), loadRecords(expenses)])
  // The names carry the date and number of each document, as in RE-1 of 1 February 2025, and the
  // contents are the same, so the names have to tell the files apart.
  const files = ['2025-02-01_Rechnung_RE-1_a.pdf', '2025-02-02_Beleg_B-1_b.pdf'].map(
    (name) => new File(['%PDF-1.7'], name, { type: 'application/pdf' }),
  )
  const { matches } = await findPaperMatches(files)
  expect(await attachPapers(matches)).toEqual([])
  expect(getLoaded(invoices)[0]?.pdfFileId).toBeTruthy()
  // The receipt is final and gets its PDF all the same.
  expect(getLoaded(expenses)[0]).toMatchObject({ status: 'final', attachmentMimeType: 'application/pdf' })
  // The same files are still matched a second time, but refused, since both documents now have a
  // paper.
  expect((await findPaperMatches(files)).matches).toMatchObject([
    { refused: 'has-paper' },
    { refused: 'has-paper' },
  ])
})
