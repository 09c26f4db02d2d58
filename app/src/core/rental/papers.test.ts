import { expect, it, vi } from 'vitest'
import { readEInvoice } from '@/data/e-invoices'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { findDoubleNumbers, isKeptByLaw, issuedInvoicesOf } from '@/data/rental'
import { nowIso } from '@/shared/utils/plain'
import { patchProfile } from '../companies'
import { getRecord, takeBack } from '../records'
import {
  cancelSubrentalInvoice,
  collectIssuedPaper,
  collectSubrentalPaper,
  createSubrental,
  deleteSubrentals,
  issueSubrentalInvoice,
  prepareDocument,
  readPaperDoubts,
  replaceSubrentalInvoice,
  taxSubrentalAs,
  updateSubrental,
  withPaperGroups,
} from '.'

const berlin: Partial<RentalTransaction> = {
  renter_name: 'Nordufer Film',
  renter_address: 'Große Elbstraße 145\n22767 Hamburg\nGermany',
  start_date: '2026-10-24',
  end_date: '2026-10-26',
  categories: [{ id: 'l', name: 'Lenses' }],
  items: [
    { id: 'a', name: 'Velden 25', price: 12.5, discount: 5, quantity: 1, categoryId: 'l' },
    { id: 'b', name: 'Velden 35', price: 12.5, discount: 5, quantity: 3, categoryId: 'l' },
    { id: 'c', name: 'Cables', price: 9.99 },
    { id: 'd', name: 'Left at home', price: 100, quantity: 0 },
  ],
  tax_rate: 19,
}

// Three days: 12.50 less 5 % is 11.875, times 4 is 47.50; with 9.99 a day comes to 57.49, three to 172.47.
it.each<[string, Partial<RentalTransaction>, number[], number, number]>([
  ['a discount', {}, [35.62, 106.88, 29.97], 172.47, 205.24],
  ['a small business', { tax_treatment: 'kleinunternehmer' }, [35.62, 106.88, 29.97], 172.47, 172.47],
  ['an agreed price', { subtotal: 150, total_amount: 178.5 }, [35.62, 106.88, 29.97, -22.47], 150, 178.5],
])('writes an e-invoice that adds up, with %s', async (_, fields, nets, net, total) => {
  const { id } = createSubrental({ ...berlin, ...fields })
  const rental = prepareDocument(id, 'invoice')
  expect(rental).toMatchObject({ subtotal: net, total_amount: total, final_total: total })
  const paper = await collectSubrentalPaper(rental as RentalTransaction, 'invoice')
  paper.contents.seller = {
    companyName: 'Tilda Arens',
    city: 'Berlin',
    countryCode: 'DE',
    steuernummer: '1/2/3',
  }
  const xml = new TextEncoder().encode(generateFacturXXml(paper))
  const answer = await readEInvoice(xml.buffer as ArrayBuffer, 'application/xml')
  if ('fault' in answer) throw new Error(answer.fault)
  const { lineItems, taxBasisTotal, grandTotal, validationWarnings } = answer.document
  expect(lineItems.map(({ lineNet }) => lineNet)).toEqual(nets)
  expect([taxBasisTotal, grandTotal]).toEqual([net, total])
  expect(validationWarnings).toEqual([])
})

it('uses a number once, also after its sub-rental was deleted, and notices two alike', () => {
  vi.useFakeTimers({ now: new Date('2026-12-31T23:30:00.000Z'), toFake: ['Date'] }) // On the paper it is 1 January.
  const numbered = () => prepareDocument(createSubrental(berlin).id, 'quote') as RentalTransaction
  const first = numbered()
  expect(first).toMatchObject({ quote_number: 'Q-2027-0001', status: 'quoted' })
  expect(prepareDocument(first.id, 'quote')?.quote_number).toBe(first.quote_number)
  const changes = deleteSubrentals([first])
  const second = numbered()
  expect(second.quote_number).toBe('Q-2027-0002')
  takeBack(changes)
  const other = { ...second, id: 'other', quoted_at: '2026-01-01' }
  expect(findDoubleNumbers([first, second, other])).toMatchObject([{ first: other, later: second }])
})

it('prints what somebody noted, and not from which project the lines came', async () => {
  const printed = async (notes: string) => {
    const { id } = createSubrental({ ...berlin, notes })
    return (await collectSubrentalPaper(prepareDocument(id, 'quote') as RentalTransaction, 'quote')).notes
  }
  expect(await printed('Auto-linked temp gear: Macro')).toBeUndefined()
  expect(await printed('Auto-linked from project: Kaltes Ufer\nBring boots')).toBe('Bring boots')
})

it.each([
  ['Lenses', 'de', 'Objektive'],
  ['Objektive', 'en', 'Lenses'],
  ['Tilda’s lenses', 'de', 'Tilda’s lenses'],
])('calls the group “%s” in the language of the paper (%s) “%s”', async (name, language, expected) => {
  const { categories } = await withPaperGroups({ id: 'r', categories: [{ id: 'l', name }] }, language)
  expect(categories).toEqual([{ id: 'l', name: expected }])
})

it('keeps an issued invoice as it was, and replaces it by a cancellation and a new one', async () => {
  const { id } = createSubrental(berlin)
  const rentalNow = () => getRecord(rentalTransactions, id) as RentalTransaction
  const first = await issueSubrentalInvoice(id)
  expect((await readPaperDoubts(id, 'invoice')).changed).toBeNull()
  const paper = first && (await collectIssuedPaper(first))

  updateSubrental(id, { renter_name: 'Other renter', items: [{ id: 'c', name: 'Cables', price: 100 }] })
  const number = first?.invoiceNumber
  expect((await readPaperDoubts(id, 'invoice')).changed).toEqual({
    number,
    before: 205.24,
    now: 357,
    isKept: true,
  })
  const again = await issueSubrentalInvoice(id)
  expect(again && (await collectIssuedPaper(again))).toEqual(paper)

  const [cancellation, second] = await replaceSubrentalInvoice(id)
  expect([cancellation?.total, second?.total]).toEqual([-205.24, 357])
  const numbers = [number, cancellation?.invoiceNumber, second?.invoiceNumber]
  expect(new Set(numbers).size).toBe(3)
  expect(rentalNow()).toMatchObject({ invoice_number: second?.invoiceNumber, final_total: 357 })
  expect(issuedInvoicesOf(rentalNow()).map(({ invoiceNumber }) => invoiceNumber)).toEqual(numbers)

  deleteSubrentals([rentalNow()])
  expect(rentalNow().status).toBe('archived')
})

it('takes back the invoice of a rental that was canceled, and bills it anew should it happen after all', async () => {
  const { id } = createSubrental(berlin)
  const first = await issueSubrentalInvoice(id)
  const cancellation = await cancelSubrentalInvoice(id)
  expect(cancellation).toMatchObject({ isStorno: true, total: -205.24 })
  const rental = getRecord(rentalTransactions, id) as RentalTransaction
  expect(issuedInvoicesOf(rental).map(({ status }) => status)).toEqual(['cancelled', 'finalized'])
  expect([rental.invoice_number, isKeptByLaw({ ...rental, invoiced_at: nowIso() })]).toEqual(['', true])
  const second = await issueSubrentalInvoice(id)
  const numbers = [first, cancellation, second].map((invoice) => invoice?.invoiceNumber)
  expect(new Set(numbers).size).toBe(3)
})

it('takes back the sum of an invoice of which an older version kept the number alone', async () => {
  const { id } = createSubrental(berlin)
  prepareDocument(id, 'invoice')
  updateSubrental(id, { items: [{ id: 'c', name: 'Cables', price: 100 }] })
  expect((await readPaperDoubts(id, 'invoice')).changed).toMatchObject({
    before: 205.24,
    now: 357,
    isKept: false,
  })
  const [cancellation, second] = await replaceSubrentalInvoice(id)
  expect([cancellation?.total, second?.total]).toEqual([-205.24, 357])
})

it.each([
  ['Lagerstraße 1\n1010 Wien\nAustria', 'ATU12345678', 'reverse_charge'],
  ['Lagerstraße 1\n1010 Wien\nAustria', '', undefined],
  ['Bahnhofstrasse 1\n8001 Zürich\nSwitzerland', '', 'outside_eu'],
  [berlin.renter_address, 'DE123456789', undefined],
])(
  'asks before it charges VAT to %s with the VAT ID “%s”',
  async (renter_address, renter_vat_id, expected) => {
    const { id } = createSubrental({ ...berlin, renter_address, renter_vat_id })
    expect((await readPaperDoubts(id, 'invoice')).tax?.usual).toBe(expected)
  },
)

it('asks about a rental without VAT from the time of a small business, and keeps its agreed price', async () => {
  const old = { tax_treatment: 'kleinunternehmer', tax_rate: 0, subtotal: 150, total_amount: 150 }
  const { id } = createSubrental({ ...berlin, ...old })
  expect((await readPaperDoubts(id, 'invoice')).tax).toEqual({ doubt: 'noLongerSmall', usual: 'standard' })
  expect((await readPaperDoubts(id, 'quote')).tax?.doubt).toBe('noLongerSmall')
  // What was rented out before the change stays without VAT.
  patchProfile({ financials: { vatChanges: [{ day: '2026-11-01', wasSmallBusiness: true }] } })
  expect((await readPaperDoubts(id, 'invoice')).tax).toBeNull()
  patchProfile({ financials: { vatChanges: [] } })
  taxSubrentalAs(id, 'standard')
  expect((await readPaperDoubts(id, 'invoice')).tax).toBeNull()
  expect(await issueSubrentalInvoice(id)).toMatchObject({ subtotal: 150, total: 178.5 })
})

it('charges the VAT of the days of a rental, also where the business is a small one by now', async () => {
  const vatChanges = [{ day: '2021-01-01', wasSmallBusiness: false }]
  patchProfile({ financials: { isKleinunternehmer: true, vatChanges } })
  const { id } = createSubrental({ ...berlin, start_date: '2020-03-02', end_date: '2020-03-04', tax_rate: 0 })
  taxSubrentalAs(id, 'standard')
  expect(getRecord(rentalTransactions, id)?.tax_rate).toBe(19)
  patchProfile({ financials: { isKleinunternehmer: false, vatChanges: [] } })
})

it.each([
  ['nobody', '', 300, true],
  ['a city alone', 'Hamburg', 300, true],
  ['a city with its postal code', '22767 Hamburg', 300, true],
  ['nobody, for a small sum', '', 200, false],
  ['an address in one line', 'Große Elbstraße 145, 22767 Hamburg', 300, false],
  ['an address abroad', '12 Baker Street\nLondon NW1 6XE\nUnited Kingdom', 300, false],
])('asks before an invoice goes to %s', async (_, renter_address, price, expected) => {
  const items = [{ id: 'a', name: 'Velden 25', price }]
  const { id } = createSubrental({ ...berlin, end_date: berlin.start_date, renter_address, items })
  expect((await readPaperDoubts(id, 'invoice')).isWithoutAddress).toBe(expected)
  await issueSubrentalInvoice(id)
  expect((await readPaperDoubts(id, 'invoice')).isWithoutAddress).toBe(false)
})

it('asks before an invoice names nobody, as its paper has no letters for the renter', async () => {
  const renter = { renter_name: '株式会社', renter_address: 'Große Elbstraße 145\n22767 Hamburg' }
  const { id } = createSubrental({ ...berlin, ...renter })
  expect(await readPaperDoubts(id, 'invoice')).toMatchObject({
    isWithoutAddress: true,
    unprintable: ['株式会社'],
  })
})
