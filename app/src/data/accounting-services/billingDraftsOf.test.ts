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

it('comes to the same sum in a program that multiplies by itself, and sends no empty line', () => {
  const share = { lineDiscountType: 'absolute' as const, lineDiscountValue: 5.66 }
  const [draft] = billingDraftsOf({
    projectId: 'p',
    taxTreatment: 'standard',
    lineItems: [
      { id: 'km', description: 'Fahrten', quantity: 620, unit: 'km', unitPrice: 0.3, taxRate: 19, ...share },
      { id: 'blank', description: ' ', quantity: 1, unitPrice: 0, taxRate: 19 },
    ],
  })
  expect(draft).toMatchObject({
    subtotal: 180.34, // 620 × 0.2909 would be 180.36
    lineItems: [{ name: 'Fahrten', description: '620 km', quantity: 1, unit: 'flat', unitPrice: 180.34 }],
  })
})
