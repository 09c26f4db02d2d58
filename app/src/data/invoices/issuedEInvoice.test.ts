/*
 * Checks how an e-invoice written in another program becomes an invoice here: which tax treatment
 * it gets, and whether its lines add up to its declared totals. Both tests pass a whole document
 * through `invoiceOfEInvoice` with the same seller and fallbacks.
 */
import { computeTotals } from '@common/sales/totals'
import { expect, it } from 'vitest'
import { invoiceOfEInvoice } from './issuedEInvoice'

const buyer = { name: 'Limmat Film', email: null, street: null, postalCode: null, city: null, vatId: null }
/**
 * The seller was a small business until this day. The case dated 2025-12-30 therefore falls under
 * the small business rule, and those of April 2026 do not.
 */
const vatChanges = [{ day: '2026-01-01', wasSmallBusiness: true }]
const seller = { vatStatus: { vatChanges }, countryCode: 'DE' }
const fallbacks = { seller, taxRate: 19, description: 'As invoiced', adjustment: 'Discounts and surcharges' }

// Reverse charge and category K decide by themselves. For the others the treatment follows from
// the buyer's country and the day of issue.
it.each([
  ['services in the EU', 'AT', 'AE', { taxTreatment: 'reverse_charge' }],
  ['goods in the EU', 'AT', 'K', { taxTreatment: 'reverse_charge', intraCommunityKind: 'goods' }],
  ['a business in Switzerland', 'CH', 'G', { taxTreatment: 'outside_eu' }],
  ['one at home, without any tax', 'DE', 'Z', { taxTreatment: 'standard' }],
  ['one by a small business', 'CH', 'E', { taxTreatment: 'kleinunternehmer' }],
])('declares an invoice from another program as what it is: for %s', (_, countryCode, category, expected) => {
  const document = {
    documentType: 'invoice' as const,
    buyer: { ...buyer, countryCode },
    invoiceNumber: 'R-1',
    issueDate: category === 'E' ? '2025-12-30' : '2026-04-01',
    dueDate: null,
    currency: 'EUR',
    taxBasisTotal: 100,
    taxTotal: 0,
    grandTotal: 100,
    duePayable: 100,
    reverseCharge: category === 'AE',
    taxBreakdown: [{ category, ratePercent: 0, basis: 100 }],
    lineItems: [],
  }
  const imported = invoiceOfEInvoice(document, fallbacks)
  expect(imported).toMatchObject(expected)
})

it.each([1, -1])(
  'has lines that come to what is taxed, also with discounts, for a document times %d',
  (sign) => {
    // `lineNet` may be lower than the unit price, as with 990 for 1000: a discount on the line
    // that the import does not take over with it.
    const line = (unitPriceNet: number, lineNet: number, taxRatePercent: number) => ({
      name: 'Kran',
      quantity: 1,
      unitPriceNet,
      lineNet,
      taxRatePercent,
    })
    const imported = invoiceOfEInvoice(
      {
        documentType: sign < 0 ? 'credit_note' : 'invoice',
        buyer: { ...buyer, countryCode: 'DE' },
        invoiceNumber: 'R-1',
        issueDate: '2026-04-01',
        dueDate: null,
        currency: 'EUR',
        taxBasisTotal: 1040,
        taxTotal: 185.6,
        grandTotal: 1225.6,
        duePayable: 1225.6,
        reverseCharge: false,
        taxBreakdown: [
          { category: 'S', ratePercent: 19, basis: 940 },
          { category: 'S', ratePercent: 7, basis: 100 },
        ],
        lineItems: [line(1000, 990, 19), line(100, 100, 7)],
      },
      fallbacks,
    )
    // At 19 % the lines give 1000 but only 940 is taxed, so a line of -60 makes up for both
    // discounts. At 7 % nothing is missing and no line is added. A credit note has all signs
    // turned.
    expect(imported.lineItems?.map(({ unitPrice }) => unitPrice)).toEqual(
      [1000, 100, -60].map((net) => sign * net),
    )
    expect(computeTotals(imported)).toMatchObject({ total: sign * 1225.6 })
  },
)
