import { expect, it } from 'vitest'
import { collectSubrentalPaper, createSubrental, prepareDocument } from '@/core/rental'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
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
  const file = new File([generateFacturXXml(paper)], 'Invoice.xml')
  expect(await importEInvoice(file, 'en')).toMatchObject({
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
  expect(await importEInvoice(new File(['<html/>'], 'x.xml'), 'en')).toEqual({ fault: 'unreadable' })
  const large = new File([new Uint8Array(2 * 1024 * 1024 + 1)], 'x.xml')
  expect(await importEInvoice(large, 'en')).toEqual({ fault: 'tooLarge' })
})
