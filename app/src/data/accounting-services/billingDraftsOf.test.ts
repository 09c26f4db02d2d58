import { expect, it } from 'vitest'
import { billingDraftsOf } from './billingDraftsOf'

it('makes a draft for each tax rate, with prices as they are after discounts', () => {
  const work = {
    projectId: 'p',
    projectName: 'Kaltes Ufer',
    start: '2026-12-01',
    end: '2026-12-03',
    customerSnapshot: { name: 'Fjordlys', postalCode: '20457', countryCode: 'DE' },
    lineItems: [
      {
        id: 'a',
        description: 'Kamera\nmit Akku',
        quantity: 3,
        unit: 'day',
        unitPrice: 100,
        taxRate: 19,
        lineDiscountType: 'percent' as const,
        lineDiscountValue: 10,
      },
      { id: 'b', description: 'Buch', quantity: 1, unitPrice: 20, taxRate: 7 },
    ],
  }
  expect(billingDraftsOf({ ...work, taxTreatment: 'standard' })).toMatchObject([
    {
      taxRate: 19,
      subtotal: 270,
      total: 270,
      taxAmount: 51.3,
      rentalPeriod: { days: 3 },
      customer: { name: 'Fjordlys', zip: '20457', country: 'DE' },
      lineItems: [
        { name: 'Kamera', description: 'mit Akku', quantity: 3, unit: 'day', unitPrice: 90, totalPrice: 270 },
      ],
    },
    { taxRate: 7, total: 20, taxAmount: 1.4 },
  ])
  expect(billingDraftsOf({ ...work, taxTreatment: 'kleinunternehmer' })).toMatchObject([
    { taxRate: 0, total: 290, taxAmount: 0 },
  ])
})
