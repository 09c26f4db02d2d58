import { expect, it } from 'vitest'
import { collectSubrentalPaper, createSubrental, prepareDocument } from '@/core/rental'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { facturae } from '../../../test/facturae'
import { importEInvoice } from './importEInvoice'

it('takes over an e-invoice with its renter, lines and total, and refuses anything else', async () => {
  const { id } = createSubrental({
    renter_name: 'Nordufer Film',
    renter_address: 'Kai 3\n20457 Hamburg',
    start_date: '2026-05-01',
    end_date: '2026-05-04',
    items: [{ id: 'a', name: 'Tarn K6', quantity: 2, price: 100, discount: 10 }],
  })
  const paper = await collectSubrentalPaper(prepareDocument(id, 'invoice') as RentalTransaction, 'invoice')
  const xml = generateFacturXXml(paper)
  const imported = (text: string) => importEInvoice(new File([text], 'Invoice.xml'), 'en')
  expect(await imported(xml)).toMatchObject({
    onlyRate: null,
    transaction: {
      status: 'draft',
      renter_name: 'Nordufer Film',
      renter_address: 'Kai 3\n20457 Hamburg\nGermany',
      start_date: '2026-05-01',
      end_date: '2026-05-04',
      items: [{ name: 'Tarn K6', quantity: 2, price: 100, discount: 10 }],
      subtotal: 720,
      total_amount: 856.8,
    },
  })
  const snacks =
    '<ram:ApplicableTradeTax><ram:BasisAmount>10</ram:BasisAmount><ram:RateApplicablePercent>7</ram:RateApplicablePercent></ram:ApplicableTradeTax>'
  expect(await imported(xml.replace('</ram:InvoiceCurrencyCode>', `$&${snacks}`))).toMatchObject({
    onlyRate: 19,
    transaction: { tax_rate: 19 },
  })
  expect(await imported(xml.replace('>380<', '>381<'))).toEqual({ fault: 'creditNote' })
  expect(await imported('<html/>')).toEqual({ fault: 'unreadable' })
  const large = new File([new Uint8Array(2 * 1024 * 1024 + 1)], 'x.xml')
  expect(await importEInvoice(large, 'en')).toEqual({ fault: 'tooLarge' })
})

it('makes a draft of each invoice in a file', async () => {
  const file = new File([facturae({ invoices: [[-50], [100], [200]] })], 'month.xsig')
  expect(await importEInvoice(file, 'en')).toMatchObject({
    transaction: { subtotal: 100 },
    others: [{ transaction: { subtotal: 200 } }],
  })
})

it.each([
  ['Bahnhofstrasse 1\n8001 Zürich\nSwitzerland', 'outside_eu'],
  ['Lagerstraße 1\n1010 Wien\nAustria', 'reverse_charge'],
  ['Kai 3\n20457 Hamburg', 'standard'],
])('knows why an e-invoice to %j has no VAT', async (renter_address, tax_treatment) => {
  const { id } = createSubrental({
    renter_name: 'Limmat Film',
    renter_address,
    renter_vat_id: tax_treatment === 'reverse_charge' ? 'ATU12345678' : '',
    start_date: '2026-05-01',
    end_date: '2026-05-01',
    items: [{ id: 'a', name: 'Tarn K6', price: 100 }],
    tax_treatment,
    tax_rate: 0,
  })
  const paper = await collectSubrentalPaper(prepareDocument(id, 'invoice') as RentalTransaction, 'invoice')
  // Other programs leave out the country at home.
  const xml = generateFacturXXml(paper).replaceAll('<ram:CountryID>DE</ram:CountryID>', '')
  expect(await importEInvoice(new File([xml], 'Invoice.xml'), 'en')).toMatchObject({
    transaction: { tax_treatment, total_amount: 100 },
  })
})
