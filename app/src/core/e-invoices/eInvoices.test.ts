import { beforeEach, expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import type { InvoiceMail } from '@/data/e-invoices/services/eInvoiceInbox'
import { notificationCenterService } from '@/data/notifications'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'
import { expenses } from '@/data/records/expenses'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { sampleInvoices } from '../../../test/sampleInvoices'
import { addCompany, beginCompanies, chooseCompany, getCompanies, patchProfile } from '../companies'
import { getLoaded, loadRecords } from '../records'
import { replaceAppState } from '../state'
import { addSupplierInvoice, takeInvoiceMails } from '.'

const server = vi.hoisted(() => ({
  mails: [] as InvoiceMail[],
  files: new Map<string, Blob>(),
}))
vi.mock('@/data/e-invoices/services/eInvoiceInbox', () => ({
  listInvoiceMails: async () => server.mails,
  downloadMailedFile: async (path: string) => server.files.get(path),
  noteTaken: async (id: string) => {
    server.mails = server.mails.filter((mail) => mail.id !== id)
  },
}))

beforeEach(async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
})

it('makes one draft of each mailed invoice, however many devices take it', async () => {
  const mail = {
    id: 'mail',
    files: [
      { name: 'r.xml', type: 'application/xml' },
      { name: 'scan.png', type: 'image/png' },
    ],
    refused: [{ name: 'terms.pdf' }],
    sender: 'rechnung@verleih.example',
  }
  server.files.set('mira/mail/0', new Blob([generateFacturXXml(sampleInvoices.discounts)]))
  server.files.set('mira/mail/1', new Blob([new Uint8Array([0x89, 0x50, 0x4e, 0x47])]))
  for (const _device of [1, 2]) {
    server.mails = [mail] // the second one had asked before the first one was done
    await takeInvoiceMails('mira')
  }
  expect(server.mails).toEqual([])
  const drafts = getLoaded(expenses)
  expect(drafts.map(({ refusedFiles }) => refusedFiles)).toEqual([['terms.pdf'], ['terms.pdf']])
  const [known, scan] = [true, false].map((isKnown) => drafts.find(({ vendor }) => !!vendor === isKnown))
  expect(known).toMatchObject({
    vendor: 'Mira Vehling',
    amountEur: 5882.31,
    eInvoice: { sourceChannel: 'email' },
  })
  expect(scan).toMatchObject({ status: 'draft', isVendorBill: true, attachmentMimeType: 'image/png' })
})

it('tells of a mail of which nothing was kept', async () => {
  server.mails = [
    { id: 'bad', files: [], refused: [{ name: 'bill.pdf' }], sender: 'rechnung@verleih.example' },
  ]
  await takeInvoiceMails('mira')
  expect(server.mails).toEqual([])
  expect(getLoaded(expenses)).toEqual([])
  expect(await notificationCenterService.getAllNotifications()).toMatchObject([
    { message: expect.stringContaining('“bill.pdf” from rechnung@verleih.example') },
  ])
})

it('brings an invoice to the company that it names as its buyer', async () => {
  await beginCompanies()
  const { id } = addCompany({ name: 'Nord Verleih', numbering: {} })
  const ownVatId = { financials: { ustIdNr: 'DE 123 456 789' } }
  patchProfile(ownVatId)
  const { defaultCompanyId: own } = getCompanies()
  const arrivesIn = async (openBooks: string) => {
    chooseCompany(openBooks)
    const file = { name: 'r.xml', type: 'application/xml' }
    server.mails = [{ id: openBooks, files: [file], refused: [], sender: '' }]
    const invoice = sampleInvoices.reverseChargeHere
    const numbered = { ...invoice, invoice: { ...invoice.invoice, invoiceNumber: openBooks } }
    server.files.set(`mira/${openBooks}/0`, new Blob([generateFacturXXml(numbered)]))
    await takeInvoiceMails('mira')
    return getLoaded(expenses).at(-1)?.companyId
  }
  expect(await arrivesIn(own)).toBe(id)
  // Businesses of one person may have the same one.
  patchProfile(ownVatId)
  expect(await arrivesIn(id)).toBe(id)
})

it('brings all invoices of a file to the chosen company', async () => {
  const numbered = ['1', '2'].map(
    (number) => `<Invoice><InvoiceHeader><InvoiceNumber>${number}</InvoiceNumber></InvoiceHeader></Invoice>`,
  )
  const xml = `<Facturae><FileHeader><SchemaVersion>3.2.2</SchemaVersion></FileHeader><Invoices>${numbered.join('')}</Invoices></Facturae>`
  const file = { name: 'facturas.xsig', mimeType: '', blob: new Blob([xml]) }
  await addSupplierInvoice({ expenseId: 'e', uid: 'mira', file, sourceChannel: 'upload', companyId: 'nord' })
  expect(getLoaded(expenses).map(({ receiptNumber, companyId }) => [receiptNumber, companyId])).toEqual(
    expect.arrayContaining([
      ['1', 'nord'],
      ['2', 'nord'],
    ]),
  )
})
