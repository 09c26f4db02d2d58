/*
 * Provides issued invoices together with the contents printed beside their lines, one for each tax
 * treatment or special kind. `sampleInvoice` lays the given fields over a complete default
 * invoice, passes the result to `withTotals` and lays the given contents over `sampleContents`. A
 * case therefore states only what sets it apart, and may clear a default with null, as the
 * cancellation does with its dates. The named cases are built once, when the module loads, and
 * share objects such as the seller, so a test that needs a change should make a copy.
 */
import { withTotals } from '@/data/invoices'
import type { InvoiceDocument } from '@/data/pdf/invoice/invoiceDocument'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'

/**
 * The description serves as id too, so two lines with the same text in one invoice would share it.
 * `more` comes last and can replace the tax rate of 19 or add a discount.
 */
const line = (
  description: string,
  quantity: number,
  unit: string,
  unitPrice: number,
  more: Partial<InvoiceLineItem> = {},
): InvoiceLineItem => ({ id: description, description, quantity, unit, unitPrice, taxRate: 19, ...more })

/**
 * Contents are merged only at the top level: a case that changes one field of the seller must
 * spread this object, as `smallBusiness` does, or the other fields are lost.
 */
const seller = {
  companyName: 'Mira Vehling',
  contactPerson: 'Mira Vehling',
  street: 'Lindenhof 3',
  postalCode: '24103',
  city: 'Kiel',
  countryCode: 'DE',
  email: 'mira@vehling.example',
  phone: '0431 555 01 42',
  steuernummer: '20/418/07263',
  ustIdNr: 'DE000123450',
  iban: 'DE59 2109 9900 0004 1907 26',
  bic: 'FOERDE21XXX',
}

/** What an invoice says beside its lines: seller, texts, language. */
export const sampleContents: InvoicePayload = {
  seller,
  language: 'de',
  renderedAt: '2026-02-19T18:30:00.000Z',
  hasSharedHead: true,
  linked_project_name: 'Kaltes Ufer',
}

/**
 * The default customer, in Germany. Cases with another country or customer type spread it and
 * replace single fields. Without `as const` the customer type would widen to string.
 */
const buyer = {
  name: 'Fjordlys Film GmbH',
  contact: 'Grete Fjordal',
  street: 'Speicherweg 8',
  postalCode: '20457',
  city: 'Hamburg',
  countryCode: 'DE',
  email: 'rechnung@fjordlys.example',
  customerType: 'business' as const,
}

/** An issued invoice, with the sums that its lines give. */
export const sampleInvoice = (given: Partial<Invoice>, contents: InvoicePayload = {}): InvoiceDocument => ({
  invoice: withTotals({
    id: 'invoice',
    status: 'finalized',
    invoiceNumber: 'RE-2026-0007',
    invoiceDate: '2026-02-19',
    dueDate: '2026-03-05',
    leistungsdatumStart: '2026-02-02',
    leistungsdatumEnd: '2026-02-14',
    customerReference: 'KU-26-118',
    customerSnapshot: buyer,
    currency: 'EUR',
    taxTreatment: 'standard',
    ...given,
  }),
  contents: { ...sampleContents, ...contents },
})

/**
 * Both the reverse charge and the delivery of goods need a business in another EU country, with a
 * VAT number of that country.
 */
const austrian = { ...buyer, city: 'Wien', postalCode: '1010', countryCode: 'AT', ustIdNr: 'ATU12345678' }
/**
 * Only the price changes its sign; quantity, rate and unit stay, so 3 km at 0.335 become 3 km at
 * -0.335. The lines are copied, which leaves `mixedLines` intact for the invoice that also uses
 * it.
 */
const turned = (lines: readonly InvoiceLineItem[]) =>
  lines.map((one) => ({ ...one, unitPrice: -(one.unitPrice ?? 0) }))

/**
 * Three tax rates in one invoice, and a trip of 3 × 0.335 = 1.005, exactly half a cent over, where
 * rounding of binary fractions easily goes wrong. The quotation marks and the ampersand must be
 * escaped in XML. `mixedRates` and `cancellation` both start from these lines.
 */
const mixedLines = [
  line('Fokus-Kit', 1, 'flat', 100),
  line('Drehbuch "Kaltes Ufer" & Notizen', 1, 'pcs', 59.9, { taxRate: 7 }),
  line('Fahrt', 3, 'km', 0.335),
  line('Parkschein', 1, 'pcs', 20, { taxRate: 0 }),
]
/**
 * Number and date lie before those of the default invoice, as a correction can only refer to an
 * earlier one.
 */
const corrects = { invoiceNumber: 'RE-2026-0006', invoiceDate: '2026-02-01' }

/** One of each kind. The first three are worked out by hand in the tests. */
export const sampleInvoices = {
  discounts: sampleInvoice({
    lineItems: [
      line('Drehtage, 1st AC, A-Cam\n2. bis 13.2., je bis 10 Stunden', 10, 'day', 480),
      line('Überstunden', 5, 'hour', 48, { lineDiscountType: 'percent', lineDiscountValue: 10 }),
      line('Verpflegung', 1, 'flat', 84, { lineDiscountType: 'absolute', lineDiscountValue: 4 }),
    ],
    globalDiscount: { type: 'percent', value: 3 },
    skonto: { percent: 2, withinDays: 7 },
  }),
  mixedRates: sampleInvoice({ lineItems: mixedLines, globalDiscount: { type: 'absolute', value: 50 } }),
  reverseCharge: sampleInvoice({
    lineItems: [line('Drehtag', 2, 'day', 450)],
    taxTreatment: 'reverse_charge',
    customerSnapshot: austrian,
  }),
  reverseChargeHere: sampleInvoice({
    lineItems: [line('Bauleistung', 1, 'flat', 450)],
    taxTreatment: 'reverse_charge',
    customerSnapshot: { ...buyer, ustIdNr: 'DE123456789' },
  }),
  delivery: sampleInvoice({
    lineItems: [line('Stativ', 1, 'pcs', 1200)],
    taxTreatment: 'reverse_charge',
    intraCommunityKind: 'goods',
    customerSnapshot: austrian,
  }),
  smallBusiness: sampleInvoice(
    { lineItems: [line('Drehtag', 1, 'day', 333.33)], taxTreatment: 'kleinunternehmer' },
    { seller: { ...seller, ustIdNr: '' } },
  ),
  outsideEu: sampleInvoice(
    {
      lineItems: [line('Shooting day', 3, 'day', 1e-7), line('Grading', 1, 'hour', 95.5)],
      taxTreatment: 'outside_eu',
      customerSnapshot: { ...buyer, countryCode: 'CH', city: 'Zürich', customerType: 'consumer' },
      currency: 'CHF',
      globalDiscount: { type: 'percent', value: 5 },
    },
    { language: 'en' },
  ),
  paidBefore: sampleInvoice(
    { lineItems: [line('Drehtag', 1, 'day', 462.18)], skonto: { percent: 2, withinDays: 7 } },
    { paidOn: '2026-02-15', texts: { dueDateSentence: 'Bitte überweisen Sie den Betrag.' } },
  ),
  closing: sampleInvoice({
    chainId: 'order',
    lineItems: [
      line('Drehtage', 10, 'day', 500),
      {
        ...line('Abschlag RE-2026-0003 vom 1.2.2026, netto 1.000,00, USt. 190,00', 1, 'flat', -1000),
        isDeduction: true,
      },
    ],
    globalDiscount: { type: 'percent', value: 10 },
  }),
  cancellation: sampleInvoice(
    {
      lineItems: turned(mixedLines),
      globalDiscount: { type: 'absolute', value: 50 },
      isStorno: true,
      dueDate: null,
      leistungsdatumStart: null,
      leistungsdatumEnd: null,
    },
    { corrects },
  ),
  correction: sampleInvoice(
    { lineItems: turned([line('Überstunden', 2, 'hour', 48)]), isCreditNote: true, dueDate: null },
    { corrects },
  ),
} satisfies Record<string, InvoiceDocument>
