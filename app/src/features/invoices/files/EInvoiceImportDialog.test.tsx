import { PDFDocument } from '@cantoo/pdf-lib'
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { patchProfile } from '@/core/companies'
import { addRecord, getLoaded, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { inMemoryStorage } from '../../../../test/privateFileSystem'
import { EInvoiceImportDialog } from './EInvoiceImportDialog'

const party = (role: string, name: string) =>
  `<cac:${role}><cac:Party><cac:PartyName><cbc:Name>${name}</cbc:Name></cac:PartyName></cac:Party></cac:${role}>`

const xmlOf = (number: string, seller: string, buyer: string) =>
  `<Invoice xmlns="urn:oasis:names:specification:ubl:schema:xsd:Invoice-2"
    xmlns:cac="urn:oasis:names:specification:ubl:schema:xsd:CommonAggregateComponents-2"
    xmlns:cbc="urn:oasis:names:specification:ubl:schema:xsd:CommonBasicComponents-2">
    <cbc:ID>${number}</cbc:ID><cbc:IssueDate>2026-12-01</cbc:IssueDate>
    ${party('AccountingSupplierParty', seller)}${party('AccountingCustomerParty', buyer)}
  </Invoice>`

const asXml = (xml: string) => new File([xml], 'invoice.xml', { type: 'text/xml' })

async function asPdf(...xmls: string[]) {
  const pdf = await PDFDocument.create()
  pdf.addPage()
  const names = ['factur-x.xml', 'xrechnung.xml']
  for (const [index, xml] of xmls.entries())
    await pdf.attach(new TextEncoder().encode(xml), names[index] ?? '')
  return new File([new Uint8Array(await pdf.save())], 'invoice.pdf', { type: 'application/pdf' })
}

const directions = () => screen.getAllByRole('combobox').map(({ textContent }) => textContent)

it('takes an invoice once that came as XML and as PDF, and one of a supplier whose number is known', async () => {
  await loadRecords(invoices)
  patchProfile({ preferences: { companyName: 'Vehling Kamera' } })
  addRecord(invoices, { invoiceNumber: '7', status: 'paid' })
  const { container } = render(<EInvoiceImportDialog onClose={() => {}} />)
  const own = xmlOf('8', 'Vehling Kamera', 'Fjordlys')
  const received = xmlOf('7', 'Kranich Verleih', 'Vehling Kamera')
  const input = container.ownerDocument.querySelector('input[type=file]') as HTMLInputElement
  await userEvent.upload(input, [asXml(own), await asPdf(own), asXml(own), asXml(received)])
  await screen.findByText('Import 2 invoices')
  expect(directions()).toEqual([
    'Leave it out',
    'We wrote it',
    'Leave it out',
    'We received it: to the expenses',
  ])
})

it('takes each invoice of a file, and a signed one', async () => {
  await loadRecords(invoices)
  patchProfile({ preferences: { companyName: 'Vehling Kamera' } })
  const { container } = render(<EInvoiceImportDialog onClose={() => {}} />)
  const [first, second, signed] = ['21', '22', '23'].map((number) =>
    xmlOf(number, 'Vehling Kamera', 'Fjordlys'),
  ) as [string, string, string]
  const input = container.ownerDocument.querySelector('input[type=file]') as HTMLInputElement
  await userEvent.upload(input, [await asPdf(first, second), new File([signed], 'invoice.xsig')])
  await screen.findByText('Import 3 invoices')
  expect(directions()).toEqual(['We wrote it', 'We wrote it', 'We wrote it'])
  await userEvent.click(screen.getAllByRole('combobox')[0] as HTMLElement)
  await userEvent.click(await screen.findByRole('option', { name: /^We received it/ }))
  expect(directions()).toEqual(['We received it: to the expenses', 'We wrote it', 'We wrote it'])
})

it('brings own and received invoices of one file each to their place, and leaves the others out', async () => {
  await loadRecords(invoices)
  await loadRecords(expenses)
  Object.defineProperty(navigator, 'storage', { configurable: true, value: inMemoryStorage() })
  patchProfile({ preferences: { companyName: 'Vehling Kamera' } })
  const { container } = render(<EInvoiceImportDialog onClose={() => {}} />)
  const input = container.ownerDocument.querySelector('input[type=file]') as HTMLInputElement
  const file = await asPdf(
    xmlOf('31', 'Vehling Kamera', 'Fjordlys'),
    xmlOf('32', 'Kranich Verleih', 'Vehling Kamera'),
  )
  await userEvent.upload(input, [file])
  await userEvent.click(await screen.findByText('Import 2 invoices'))
  await vi.waitFor(() => expect(getLoaded(expenses)).not.toEqual([]))
  expect(getLoaded(expenses).map(({ receiptNumber }) => receiptNumber)).toEqual(['32'])
  expect(getLoaded(invoices).map(({ invoiceNumber }) => invoiceNumber)).toContain('31')
})
