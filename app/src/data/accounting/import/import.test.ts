/*
 * Runs small exports, written out as CSV text, through the import and compares what comes out with
 * the records, warnings and sums expected. Most of the tests take the same path: open parses the
 * text and maps its columns, a reader gets both together with what the books already have, and
 * atOnce runs that reader to its end. Some then give the records back to the reader as existing
 * ones, to see that a second import adds nothing. The context is shared, so batch, owner and time
 * are the same for each reader that gets it.
 */
import { expect, it } from 'vitest'
import { outstandingOf } from '@/data/billing'
import type { Contact } from '@/data/records/contacts'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { atOnce } from '@/shared/utils/inSlices'
import {
  detectFileType,
  matchPapers,
  parseSevdeskCsv,
  readContacts,
  readExpenses,
  readInvoices,
  readQuotes,
  resolveMapping,
  type SevdeskFile,
} from '.'
import { readDay } from './cells'
import { nameInAddress } from './customers'
import { inferImportedInvoiceStatus, mapSevdeskStatus } from './invoiceStatus'
import { documentsInBooks } from './keptBooks'

/**
 * The seller was a small business before 2025, so the same kind of invoice is treated differently
 * on either side of New Year.
 */
const vatChanges = [{ day: '2025-01-01', wasSmallBusiness: true }]
const seller = { countryCode: 'DE', vatStatus: { vatChanges } }
const context = { batchId: 'batch', ownerUid: 'me', now: '2026-03-01T10:00:00.000Z', seller }
/**
 * Gives table and mapping as a pair, in the order in which the readers take them, so that it can
 * be spread into a call.
 */
const open = (file: SevdeskFile, text: string) => {
  const table = parseSevdeskCsv(text)
  return [table, resolveMapping(file, table.header).mapping] as const
}

it('reads the cells of an export, also of rows that a description has moved', () => {
  // One text holds many odd cases: two byte order marks, a doubled quote, a quote in the middle of
  // a cell, a cell too many, an empty row, a cell too few and a quote that is never closed.
  // Surplus cells join the last column, missing ones become empty, and the row of bare semicolons
  // is dropped. The other three rows are the ragged ones.
  const text = '\uFEFF\uFEFFNr;"Te""xt";Notiz\r\n1;15" Monitor;a;b\r\n;;\r\n2;"x;y" z\n"3;c'
  expect(parseSevdeskCsv(text)).toEqual({
    header: ['Nr', 'Te"xt', 'Notiz'],
    rows: [
      ['1', '15" Monitor', 'a;b'],
      ['2', 'x;y z', ''],
      ['"3', 'c', ''],
    ],
    raggedRows: 3,
  })
  expect(parseSevdeskCsv('')).toEqual({ header: [], rows: [], raggedRows: 0 })
  expect(() => parseSevdeskCsv(null)).toThrow(new TypeError('parseSevdeskCsv: input must be a string'))
})

it.each([
  ['Lieferant / Kunde', 'expenses'],
  ['Vorname;E-Mail', 'contacts'],
  ['Rechnungsnummer;Fälligkeitsdatum', 'invoices'],
  ['Betreff', 'invoices'],
  ['Buchungskonto', 'expenses'],
  ['Farbe;Datum', null],
])('knows a file by its columns: %s', (header, fileType) => {
  expect(detectFileType(header.split(';')).fileType).toBe(fileType)
})

it('reads days, states and names as the other program writes them', () => {
  expect(['19.8.2024', '32.01.2024', '2024-08-19T10:00', 'bald'].map(readDay)).toEqual([
    '2024-08-19',
    null,
    '2024-08-19',
    null,
  ])
  // Case and spaces around the word don't matter. "100" is a draft and so null, while the unknown
  // "Neu" counts as sent.
  expect(['Fällig', '100', '750', 'Neu', ' PAID '].map(mapSevdeskStatus)).toEqual([
    'sent',
    null,
    'partially_paid',
    'sent',
    'paid',
  ])
  const infer = (gross: number, openAmount: number | null, paidDate: string | null = null) =>
    inferImportedInvoiceStatus({ gross, openAmount, paidDate }).reason
  // Half a cent is the tolerance: 0.004 open of 100 is settled, and 99.996 is still fully open, as
  // it isn't below 99.995. A negative total is decided before the open amount is looked at.
  expect([
    infer(-119, null),
    infer(100, 0.004),
    infer(100, 99.996),
    infer(100, 40),
    infer(100, null),
  ]).toEqual([
    'negative-total',
    'settled-without-paid-date',
    'fully-open',
    'partial-open-amount',
    'no-signal',
  ])
  expect(
    ['Kranich Film GmbH Große Elbstraße 145 22767 Hamburg', 'Ida Falk Am Weg 3 25813 Husum', 'Nordlicht'].map(
      nameInAddress,
    ),
  ).toEqual(['Kranich Film GmbH', 'Ida Falk', 'Nordlicht'])
})

/**
 * RE-11 takes back the whole of RE-10 and names it in its subject, with a full stop after the
 * number. The tax of RE-12 fits no usual rate, and the last row has no number.
 */
const invoicesCsv = [
  'Rechnungsnummer;Rechnungsdatum;Empfänger;Empfänger-KdNr;Betreff;Summe netto;Summe Steuern;Summe brutto;Offen;Zahldatum',
  'RE-1;20.12.2024;Kranich Film GmbH Kai 1 20095 Hamburg;1001;Dreh;1.000,00;190,00;1.190,00;0,00;05.01.2025',
  'RE-10;21.12.2024;;1002;Dreh;100,00;19,00;119,00;119,00;',
  'RE-11;03.01.2025;;1002;Storno zu RE-10.;-100,00;-19,00;-119,00;0,00;',
  'RE-12;04.01.2025;;1003;Mix;200,00;26,00;226,00;100,00;',
  ';04.01.2025;;1003;Entwurf;1,00;0,19;1,19;;',
].join('\n')
const ida: Contact = { id: 'ida', name: 'Ida Falk', customerNumber: '1001', zip: '25813' }

it('takes over invoices with their days, amounts and cancellations, and each only once', () => {
  const read = (invoices: Invoice[]) =>
    atOnce(readInvoices(...open('invoices', invoicesCsv), { ...context, contacts: [ida], invoices }))
  // Nothing is in the books yet, so the four rows with a number all become records, in the order
  // of the file.
  const { records, warnings, totals } = read([])
  const [paid, cancelled, storno, mixed] = records
  // The number 1001 leads to the contact, whose name wins over the Kranich Film GmbH in the
  // address. RE-10 and RE-11 point at each other by id. Of RE-12 226 less the open 100 are paid,
  // which makes 126.
  expect(records).toMatchObject([
    { status: 'paid', paidAt: '2025-01-05', paidAmount: 1190, customerSnapshot: { name: 'Ida Falk' } },
    { status: 'cancelled', cancelledByInvoiceId: storno?.id },
    { status: 'cancelled', isStorno: true, cancelsInvoiceId: cancelled?.id, total: -119 },
    { status: 'partially_paid', paidAmount: 126, subtotal: 200, taxAmount: 26 },
  ])
  expect(paid?.lineItems).toMatchObject([{ unitPrice: 1000, taxRate: 19 }])
  // 26 of 200 is 13 percent, a rate between 7 and 19 that a mix of both gives.
  expect(mixed?.lineItems).toMatchObject([{ unitPrice: 200, taxRate: 13 }])
  // 1190 and 119 make 1309 for 2024; -119 and 226 make 107 for 2025. The row without a number
  // isn't in the sum.
  expect([...totals]).toEqual([
    ['2024', 1309],
    ['2025', 107],
  ])
  // Only the contact with number 1001 is known, so the three invoices of 1002 and 1003 are
  // unresolved.
  expect(warnings.map(({ reason }) => reason)).toEqual([
    'customer-unresolved',
    'customer-unresolved',
    'customer-unresolved',
    'no-number',
  ])
  // The same file against its own records: all four are found again, and none is made twice.
  expect(read(records)).toMatchObject({ records: [], duplicates: 4 })
})

it('lets an invoice stand of which a credit note has taken back a part, and knows customers abroad', () => {
  const contacts = [{ ...ida, vat_id: 'ATU12345678', countryCode: 'AT' }]
  // The credit notes differ in how they were settled. GS-1 has the same payment day as RE-1, the
  // open amount of RE-2 is already lower by GS-2, and GS-4 comes a day after RE-4 was paid.
  const file = [
    'Rechnungsnummer;Rechnungsdatum;Empfänger-KdNr;Betreff;Summe netto;Summe Steuern;Summe brutto;Offen;Zahldatum',
    'RE-1;02.01.2025;9;Dreh;1.000,00;190,00;1.190,00;0,00;03.02.2025',
    'GS-1;04.01.2025;9;Gutschrift zu RE-1;-100,00;-19,00;-119,00;0,00;03.02.2025',
    'RE-2;05.01.2025;9;Licht;100,00;19,00;119,00;95,20;',
    'GS-2;06.01.2025;9;Gutschrift zu RE-2;-20,00;-3,80;-23,80;;',
    'RE-3;07.01.2025;1001;Wien;500,00;0,00;500,00;500,00;',
    'RE-4;08.01.2025;9;Ton;100,00;19,00;119,00;0,00;09.01.2025',
    'GS-4;10.01.2025;9;Gutschrift zu RE-4;-10,00;-1,90;-11,90;0,00;',
    'RE-0;30.12.2024;1001;Graz;500,00;0,00;500,00;500,00;',
  ].join('\n')
  const { records } = atOnce(readInvoices(...open('invoices', file), { ...context, contacts, invoices: [] }))
  // RE-1 keeps 1190 less 119, so 1071 is paid. Of RE-2 95.20 is open, just what 119 less 23.80
  // leaves, so nobody has paid anything yet. GS-4 can't be offset against an open amount and is a
  // refund on its own day. RE-3 and RE-0 go to the same customer in Austria without tax, and only
  // their dates tell them apart.
  expect(records).toMatchObject([
    { status: 'paid', paidAmount: 1071 },
    {
      status: 'paid',
      isCreditNote: true,
      creditsInvoiceId: records[0]?.id,
      creditSettlement: { kind: 'offset' },
    },
    { status: 'sent', paidAmount: 0 },
    { isCreditNote: true, creditsInvoiceId: records[2]?.id, creditSettlement: { kind: 'offset' } },
    { taxTreatment: 'reverse_charge' },
    { status: 'paid' },
    { creditSettlement: { kind: 'refund', settledAt: '2025-01-10' } },
    // A small business charged no VAT to anybody.
    { taxTreatment: 'kleinunternehmer' },
  ])
})

it.each(['offen', 'Teilweise bezahlt', 'teilbezahlt'])(
  'keeps what was paid of an invoice whose status is “%s”',
  (status) => {
    // 714 less 314 gives the 400. mapSevdeskStatus takes "offen" and the unlisted "Teilweise
    // bezahlt" for sent, so here the amounts have to decide over the word.
    const file = `Rechnungsnummer;Rechnungsdatum;Brutto;Offen;Status\nRE-1;02.01.2025;714,00;314,00;${status}`
    const table = open('invoices', file)
    const { records } = atOnce(readInvoices(...table, { ...context, contacts: [], invoices: [] }))
    expect(records).toMatchObject([{ status: 'partially_paid', paidAmount: 400 }])
  },
)

it('joins contacts with those that are here, and keeps companies and their people apart', () => {
  // Bo Berg stands in two rows, one with the e-mail address of the company and one with a city.
  // Neither the shared address nor the shared company name may merge him with the company.
  const [table, mapping] = open(
    'contacts',
    [
      'Kundennummer;Nachname;Vorname;Organisation;E-Mail;PLZ;Ort;Land',
      '1001;Falk;I.;;ida@example.com;99999;Husum;Deutschland',
      '1002;;;Kranich Film GmbH;info@kranich.example;20095;Hamburg;',
      ';Berg;Bo;Kranich Film GmbH;info@kranich.example;;;',
      ';Berg;Bo;Kranich Film GmbH;;;Altona;',
    ].join('\n'),
  )
  const { records, additions } = atOnce(readContacts(table, mapping, { ...context, contacts: [ida] }))
  // Additions only fill gaps: the zip 25813 and the name "Ida Falk" stay, though the file says
  // 99999 and "I.".
  expect([...additions]).toEqual([
    [
      'ida',
      {
        city: 'Husum',
        country: 'Deutschland',
        countryCode: 'DE',
        email: 'ida@example.com',
        emails: ['ida@example.com'],
      },
    ],
  ])
  // The two rows of Bo Berg have become one person, with the city from the second.
  expect(records).toMatchObject([
    { name: 'Kranich Film GmbH', type: 'company' },
    { name: 'Bo Berg', company: 'Kranich Film GmbH', city: 'Altona', importBatchId: 'batch' },
  ])
})

it('adds up receipts from their positions, and tells those without a number apart', () => {
  // The first row of B-1 has the total of 238, the next two its positions of 119 each. The two
  // rows of the Bäckerei are alike in every cell, yet are two purchases.
  const [table, mapping] = open(
    'expenses',
    [
      'Belegnummer;Belegdatum;Lieferant / Kunde;Position;Kategorie;Steuersatz;Brutto;Beschreibung;Zahldatum;Währung',
      'B-1;02.01.2025;Studio Süd;;;;-238,00;Januar;03.02.2025;€',
      'B-1;02.01.2025;;1;Miete;19;-119,00;Raum;',
      'B-1;02.01.2025;;2;Miete;7;-119,00;Strom;',
      ';05.01.2025;Bäckerei;;Essen;7;-3,50;;',
      ';05.01.2025;Bäckerei;;Essen;7;-3,50;;',
      ';05.01.2025;Tankstelle;;Essen;19;-3,50;;',
    ].join('\n'),
  )
  const read = (expenses: Expense[]) =>
    atOnce(readExpenses(table, mapping, { ...context, expenses, categories: { miete: 'rent' } }))
  const { records, warnings } = read([])
  // At 19 percent 119 contains 19.00 of tax, at 7 percent 7.79, together 26.79. The record has
  // room for one rate and says 19, hence the warning about mixed rates. The negative amounts of
  // the file come out positive.
  expect(records).toMatchObject([
    {
      amountEur: 238,
      taxRate: 19,
      taxAmountEur: 26.79,
      categoryId: 'rent',
      description: 'Januar · Raum · Strom',
      status: 'paid',
      manualPayments: [{ amount: 238, date: '2025-02-03' }],
    },
    { vendor: 'Bäckerei', amountEur: 3.5, status: 'final' },
    { vendor: 'Bäckerei' },
    { vendor: 'Tankstelle' },
  ])
  // Equal rows without a number still need ids of their own, or one would replace the other.
  expect(new Set(records.map(({ id }) => id)).size).toBe(4)
  expect(warnings.map(({ reason }) => reason).slice(0, 1)).toEqual(['mixed-rates'])
  expect(read(records)).toMatchObject({ records: [], duplicates: 4 })
  // B-1 and one Bäckerei are known here. The second Bäckerei must still come in, along with the
  // Tankstelle, so equal receipts are counted and not just looked up.
  expect(read(records.slice(0, 2)).records).toHaveLength(2)
})

it('owes what is open of a receipt, and takes none that was cancelled', () => {
  const [table, mapping] = open(
    'expenses',
    [
      'Belegnummer;Belegdatum;Lieferant / Kunde;Status;Brutto;Offen;Zahldatum',
      'B-1;02.01.2025;Studio;Teilbezahlt;-1.190,00;190,00;10.01.2025',
      'B-2;02.01.2025;Studio;Offen;-119,00;119,00;',
      'B-3;02.01.2025;Studio;Storniert;-50,00;50,00;',
      'B-4;02.01.2025;Studio;Bezahlt;-60,00;0,00;',
    ].join('\n'),
  )
  const { records, warnings } = atOnce(
    readExpenses(table, mapping, { ...context, expenses: [], categories: {} }),
  )
  // What isn't a vendor bill owes nothing and stands as 0. B-4 is called paid but has no payment
  // day, so it is final and not paid.
  expect(records.map((one) => [one.status, one.isVendorBill ? outstandingOf(one) : 0])).toEqual([
    ['partially_paid', 190],
    ['final', 119],
    ['final', 0],
  ])
  expect(warnings).toContainEqual({ reason: 'cancelled', name: 'B-3 Studio' })
})

it('finds the customer of a quote by the longest name', () => {
  // All three names begin alike. "Kranich" fits too but is shorter, and "Kranich Filmhaus" isn't
  // what the address begins with.
  const contacts = ['Kranich', 'Kranich Film', 'Kranich Filmhaus'].map((name) => ({ id: name, name }))
  const [table, mapping] = open(
    'quotes',
    'Angebotsnummer;Datum;Empfänger;Status;Summe netto;Summe brutto\nAN-1;1.2.2025;Kranich Film, Kai 1;Angenommen;100;119',
  )
  expect(atOnce(readQuotes(table, mapping, { contacts, customerQuotes: [] })).records).toMatchObject([
    { contactId: 'Kranich Film', status: 'accepted', subtotal: 100, total: 119 },
  ])
})

it('gives papers only to the one document that they name', () => {
  // The first number has an underscore, the character that also separates the parts of a file's
  // name.
  const [invoice, other] = ['RE_1', 'RE-2'].map(
    (invoiceNumber): Invoice => ({ id: invoiceNumber, invoiceNumber, importedFrom: 'sevdesk' }),
  ) as [Invoice, Invoice]
  // Two receipts share the number 7, so only the day in the file's name can tell them apart.
  const expenses = ['2025-01-02', '2025-01-03'].map(
    (occurredAt): Expense => ({ id: occurredAt, occurredAt, receiptNumber: '7', importedFrom: 'sevdesk' }),
  )
  const files = [
    '2025-01-01_Rechnung_RE_1_af.pdf',
    '2025-01-03_Beleg_7_bc.pdf',
    '2025-01-01_Rechnung_RE-2_af.pdf',
    '2025-01-01_Rechnung_RE-9_af.pdf',
    'scan.pdf',
  ].map((name) => ({ name }))
  const { matches, withoutPaper } = matchPapers(files, {
    invoices: [invoice, { ...other, pdfFileId: 'x' }],
    expenses,
  })
  expect(matches.map((match) => ('target' in match ? match.target.id : match.refused))).toEqual([
    'RE_1',
    '2025-01-03',
    'has-paper',
    'not-imported',
    'unreadable-name',
  ])
  // Only the receipt of 2025-01-02 is left without a paper: RE-2 had one before.
  expect(withoutPaper).toBe(1)
})

it('leaves years to the journal of the other program that were closed there', () => {
  const imported = {
    id: 'a',
    invoiceDate: '2024-05-01',
    importedFrom: 'sevdesk',
    createdAt: '2026-03-01',
  } as const
  const invoices: Invoice[] = [imported, { id: 'b', invoiceDate: '2025-11-01' }]
  // The books begin on 2025-11-01, with the invoice written here, as the imported one only arrived
  // in 2026. 2024 ended before that and loses the imported invoice; 2025 ends after it and keeps
  // both.
  expect(documentsInBooks({ invoices }, { end: '2024-12-31' }).invoices).toHaveLength(1)
  expect(documentsInBooks({ invoices }, { end: '2025-12-31' }).invoices).toHaveLength(2)
})
