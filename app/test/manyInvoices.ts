/*
 * Makes any number of invoices whose fields follow from the index alone, so every run gives the
 * same list. Dates start in December 2026, and `withTotals` completes each invoice.
 */
import { withTotals } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

const customers = [
  'Fjordlys Film',
  'Studio Priel',
  'Backdeich Film',
  'Grünspan',
  'Kanal Küste',
  'Salzwiese Film',
]

/** Paid ones of many years, with two lines each. Every fiftieth is for Halligkind Film. */
export const manyInvoices = (count: number): Invoice[] =>
  Array.from({ length: count }, (_, index): Invoice => {
    // A thousand invoices share a year, and their numbers count down within it: index 0 is
    // RE-2026-1000, index 999 is RE-2026-0001, and index 1000 starts 2025 with 1000 again.
    const year = 2026 - Math.floor(index / 1000)
    // The first 84 invoices fall in December, the next 84 in November.
    const month = String(12 - (Math.floor(index / 84) % 12)).padStart(2, '0')
    const invoiceDate = `${year}-${month}-15`
    return withTotals({
      id: `invoice-${index}`,
      status: index % 20 ? 'paid' : 'sent',
      invoiceNumber: `RE-${year}-${String(1000 - (index % 1000)).padStart(4, '0')}`,
      invoiceDate,
      dueDate: invoiceDate,
      createdAt: `${invoiceDate}T08:00:00.000Z`,
      currency: 'EUR',
      taxTreatment: 'standard',
      tags: [],
      customerSnapshot: {
        name: index % 50 ? customers[index % customers.length] : 'Halligkind Film',
        street: 'Speicherweg 8',
        postalCode: '20457',
        city: 'Hamburg',
        countryCode: 'DE',
      },
      lineItems: [
        {
          id: 'a',
          description: `Camera assistant, block ${index}`,
          quantity: 3,
          unitPrice: 480,
          taxRate: 19,
        },
        { id: 'b', description: 'Focus kit', quantity: 3, unitPrice: 95, taxRate: 19 },
      ],
    })
  })
