/*
 * Feeds parseEInvoice, which serves letters, and parseEInvoiceToExpense, which serves bookings,
 * with invoices that are mostly built as text. Many cases start from ubl(), a bill numbered R-7
 * over 100.00 net and 19.00 tax, and change it by its options or by replacing a piece of its text.
 * Their expected figures hang on those literals, so a change there reaches many cases at once.
 * PDFs are made, filled and merged on the spot, so those cases run through real files.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument } from '@cantoo/pdf-lib'
import { toBytes } from '@common/hashes'
import { expect, it, vi } from 'vitest'
import { buildExpense } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { facturae } from '../../../test/facturae'
import { sampleInvoices } from '../../../test/sampleInvoices'
import { pdfMaker } from '../pdf/pdfMaker'
import { asFile, runTool } from '../pdf-tools/testing/testPdfs'
import { type EInvoiceDocument, parseEInvoice, parseEInvoiceToExpense } from '.'

// Vitest hoists this above the imports, so whatever loads the wasm gets a path on disk instead of
// the address that Vite gives for "?url".
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

const party = (role: string, name: string, more = '') =>
  `<cac:${role}><cac:Party>${more}<cac:PartyLegalEntity><cbc:RegistrationName>${name}</cbc:RegistrationName></cac:PartyLegalEntity></cac:Party></cac:${role}>`
/**
 * Only the seller carries this id. The duplicate and deposit cases compare it with the sellerVatId
 * of booked expenses.
 */
const vatId =
  '<cac:PartyTaxScheme><cbc:CompanyID>DE123456789</cbc:CompanyID><cac:TaxScheme><cbc:ID>VAT</cbc:ID></cac:TaxScheme></cac:PartyTaxScheme>'

/** A bill of 119.00, in the way of public offices. */
const ubl = ({
  name = 'Verleih',
  total = '<cbc:PayableAmount>119.00</cbc:PayableAmount>',
  root = 'Invoice',
  currency = 'EUR',
} = {}) =>
  `<${root} xmlns="urn:x" xmlns:cbc="urn:cbc" xmlns:cac="urn:cac"><cbc:ID>R-7</cbc:ID><cbc:IssueDate>2026-02-19</cbc:IssueDate><cbc:DueDate>2026-03-05</cbc:DueDate><cbc:InvoiceTypeCode>381</cbc:InvoiceTypeCode><cbc:DocumentCurrencyCode>${currency}</cbc:DocumentCurrencyCode>${party('AccountingSupplierParty', name, vatId)}${party('AccountingCustomerParty', 'Mira', '<cbc:EndpointID>0088:1</cbc:EndpointID>')}<cac:TaxTotal><cbc:TaxAmount currencyID="${currency}">19.00</cbc:TaxAmount><cac:TaxSubtotal><cbc:TaxableAmount>100.00</cbc:TaxableAmount><cbc:TaxAmount>19.00</cbc:TaxAmount><cac:TaxCategory><cbc:ID>S</cbc:ID><cbc:Percent>19</cbc:Percent></cac:TaxCategory></cac:TaxSubtotal></cac:TaxTotal><cac:LegalMonetaryTotal><cbc:LineExtensionAmount>100.00</cbc:LineExtensionAmount><cbc:TaxExclusiveAmount>100.00</cbc:TaxExclusiveAmount><cbc:TaxInclusiveAmount>119.00</cbc:TaxInclusiveAmount>${total}</cac:LegalMonetaryTotal><cac:InvoiceLine><cbc:LineExtensionAmount>100.00</cbc:LineExtensionAmount><cac:Item><cbc:Name>Kran</cbc:Name></cac:Item></cac:InvoiceLine></${root}>`

/**
 * Latin-1 works by taking character codes as bytes, which holds only below 256; the umlauts used
 * here are. UTF-16 takes the byte order of the machine, and the leading mark tells the reader
 * which one it is.
 */
const encoded = {
  'utf-8': (text: string) => new TextEncoder().encode(text),
  'iso-8859-1': (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0)),
  'utf-16': (text: string) =>
    new Uint8Array(Uint16Array.from(`\uFEFF${text}`, (sign) => sign.charCodeAt(0)).buffer),
}

it.each(Object.keys(encoded) as (keyof typeof encoded)[])('reads umlauts in %s', async (encoding) => {
  const xml = `<?xml version="1.0" encoding="${encoding}"?>${ubl({ name: 'Gerätehaus Süd' })}`
  // The single line of ubl() has neither quantity nor rate, so the reader has to answer 1 and null
  // there. The 19 percent come from the tax group, not from the line.
  expect(await parseEInvoiceToExpense(encoded[encoding](xml))).toMatchObject({
    status: 'parsed',
    expenseInput: { vendor: 'Gerätehaus Süd', amountOriginal: 119, taxRate: 19, dueDate: '2026-03-05' },
    canonical: { validationWarnings: [], lineItems: [{ quantity: 1, taxRatePercent: null }] },
  })
})

it('reads what days it is for, also where only its lines say so', async () => {
  const period = (start: string, end: string) =>
    `<cac:InvoicePeriod><cbc:StartDate>${start}</cbc:StartDate><cbc:EndDate>${end}</cbc:EndDate></cac:InvoicePeriod>`
  const line = (start: string, end: string) => `<cac:InvoiceLine>${period(start, end)}</cac:InvoiceLine>`
  // The lines overlap and stand in the wrong order. The earliest start is in the second, the
  // latest end in the first, so taking the dates of either line alone would fail.
  const lines = line('2026-02-04', '2026-02-09') + line('2026-02-02', '2026-02-05')
  expect(await parseEInvoiceToExpense(ubl().replace('</Invoice>', `${lines}</Invoice>`))).toMatchObject({
    canonical: { servicePeriod: { start: '2026-02-02', end: '2026-02-09' } },
  })
})

it('expands no entities', async () => {
  // Expanded, &b; would read "ha" five times; it has to stay as written. &#x110000; lies one past
  // the last Unicode character and stays too. &amp;amp; is unescaped just once, and CDATA is taken
  // literally.
  const bomb = `<!DOCTYPE x [<!ENTITY a "ha"><!ENTITY b "&a;&a;&a;&a;&a;">]>${ubl({ name: '&b; &#x110000; &amp;amp; <![CDATA[&lt;]]>' })}`
  const reading = await parseEInvoiceToExpense(bomb)
  expect(reading).toMatchObject({ expenseInput: { vendor: '&b; &#x110000; &amp; &lt;' } })
})

// A blank number counts as none. The last row is a "<" with spaces behind it, so it begins like
// XML and has to be refused all the same.
it.each([
  ['nothing', '', 'no-input'],
  ['half an invoice', '<Invoice', 'parse-failed'],
  ['an invoice of another kind', '<Facturae/>', 'not-an-e-invoice'],
  ['a photo', new Uint8Array([0xff, 0xd8, 0xff, 0xe0]), 'not-an-e-invoice'],
  ['a PDF without one', toBytes('%PDF-1.7 and nothing else'), 'no-embedded-xml'],
  ['words', toBytes('plain words'), 'not-an-e-invoice'],
  ['a credit note', ubl({ root: 'CreditNote' }), 'credit-note'],
  ['an empty invoice', '<CrossIndustryInvoice/>', 'parse-failed'],
  ['one without a number', ubl().replace('R-7', ' '), 'no-invoice-number'],
  ['50 MB', new Uint8Array(50_000_000).fill(0x20).fill(0x3c, 0, 1), 'parse-failed'],
])('says what is wrong with %s', async (_, input, reason) => {
  expect(await parseEInvoice(input)).toEqual({ ok: false, reason })
})

it('reads what is to be paid, and by whom', async () => {
  // The buyer's EndpointID is no mail address, so customerEmail has to stay empty.
  const fields = {
    invoiceNumber: 'R-7',
    customerName: 'Mira',
    customerEmail: '',
    taxRate: 19,
    amountGross: 119,
  }
  expect(await parseEInvoice(ubl())).toMatchObject({ ok: true, format: 'ubl', fields })
  // For UBL the amount is duePayable, so without a PayableAmount the reader has to fill it from
  // the other totals.
  expect(await parseEInvoice(ubl({ total: '' }))).toMatchObject({ fields: { amountGross: 119 } })
})

it('makes an expense of each invoice in a PDF that was merged of several, and one of those it holds twice', async () => {
  const hybrid = async (xml: string, name: string) => {
    const pdf = await PDFDocument.create()
    pdf.addPage()
    await pdf.attach(toBytes(xml), 'factur-x.xml')
    return asFile(await pdf.save(), name)
  }
  const next = ubl().replace('R-7', 'R-8')
  const { bytes } = await runTool('merge-pdf', [
    await hybrid(ubl(), 'a.pdf'),
    await hybrid(ubl(), 'b.pdf'),
    await hybrid('<Invoice', 'c.pdf'),
    await hybrid(next, 'd.pdf'),
  ])
  // The second R-7 is dropped as a repeat and the broken XML is passed over without spoiling the
  // rest, which leaves R-7 and R-8.
  const reading = await parseEInvoiceToExpense(bytes)
  expect(reading).toMatchObject({
    expenseInput: { receiptNumber: 'R-7' },
    others: [{ receiptNumber: 'R-8' }],
  })
})

it('books an invoice once', async () => {
  const again = (known: Partial<Expense>, force = false) =>
    parseEInvoiceToExpense(ubl(), {
      force,
      existingExpenses: [{ id: 'old', receiptNumber: 'R-7', ...known }],
    })
  // No amount is given here: the VAT id decides alone, and its space doesn't count.
  expect(await again({ eInvoice: { sellerVatId: 'DE 123456789' } })).toMatchObject({ status: 'duplicate' })
  // Two known VAT ids that differ outweigh the same number and the same amount.
  expect(await again({ eInvoice: { sellerVatId: 'FR1' }, amountEur: 119 })).toMatchObject({
    status: 'parsed',
  })
  // This booking has no VAT id, so the amounts decide, and a cent of difference still passes as
  // the same.
  expect(await again({ amountEur: 118.99 })).toMatchObject({ status: 'duplicate', duplicateOf: 'old' })
  expect(await again({ amountEur: 119 }, true)).toMatchObject({ forcedDuplicate: true, duplicateOf: 'old' })
})

/**
 * Half of 119, so that a booked deposit halves the cost and the tax.
 */
const deposit = {
  id: 'd',
  receiptNumber: 'R-1',
  amountOriginal: 59.5,
  eInvoice: { sellerVatId: 'DE123456789' },
}
const otherSeller = { ...deposit, eInvoice: { sellerVatId: 'DE987654321' } }
const namesDeposit =
  '<cac:BillingReference><cac:InvoiceDocumentReference><cbc:ID>R-1</cbc:ID></cac:InvoiceDocumentReference></cac:BillingReference>'

// The sums are cost, tax and the first payment noted. With 100 paid and 59.5 booked as R-1, the
// cost is 119 - 59.5 = 59.5 and the payment 100 - 59.5 = 40.5; only the number finds that deposit,
// as its amount isn't 100. In the last row prepaid equals the total, so a matching amount no
// longer counts as a deposit.
it.each([
  ['costs all where nothing else is booked', 59.5, '', [], [119, 19, 59.5], true],
  ['of another seller says nothing', 59.5, '', [otherSeller], [119, 19, 59.5], true],
  ['costs the rest beside the bill of its deposit', 59.5, '', [deposit], [59.5, 9.5, undefined], true],
  ['knows that bill by its number', 100, namesDeposit, [deposit], [59.5, 9.5, 40.5], true],
  [
    'is no bill once all is paid, whatever was bought before',
    119,
    '',
    [deposit],
    [119, 19, undefined],
    false,
  ],
])('an invoice that was paid in advance %s', async (_, paid, more, existingExpenses, sums, isVendorBill) => {
  const total = `<cbc:PrepaidAmount>${paid}</cbc:PrepaidAmount><cbc:PayableAmount>${119 - paid}</cbc:PayableAmount>`
  const reading = await parseEInvoiceToExpense(
    ubl({ total }).replace('<cac:TaxTotal>', `${more}<cac:TaxTotal>`),
    {
      existingExpenses,
    },
  )
  // Some answers carry no expenseInput; an empty draft then fails on the sums below instead of on
  // a missing property.
  const draft = 'expenseInput' in reading ? reading.expenseInput : {}
  const { amountOriginal, taxAmountOriginal, manualPayments } = draft ?? {}
  expect([amountOriginal, taxAmountOriginal, manualPayments?.[0]?.amount]).toEqual(sums)
  expect(draft?.isVendorBill).toBe(isVendorBill)
})

it('leaves the rate of another currency open, and takes a credit note off the costs', async () => {
  const draftOf = async (xml: string) => {
    const reading = await parseEInvoiceToExpense(xml)
    if (reading.status !== 'parsed') throw new Error(reading.status)
    return buildExpense(reading.expenseInput, { currentUid: 'mira' })
  }
  const dollars = await draftOf(ubl({ currency: 'USD' }))
  // No rate is made up: the euro amount stays undefined until there is one.
  expect([dollars.amountOriginal, dollars.fxRate, dollars.amountEur]).toEqual([119, undefined, undefined])
  expect((await draftOf(ubl({ root: 'CreditNote' }))).amountEur).toBe(-119)
})

it('finds the invoice in a PDF', async () => {
  const data = sampleInvoices.discounts
  const pdf = await pdfMaker.makePdf({
    kind: 'invoice',
    locale: 'de',
    createdAt: '2026-02-19T08:00:00Z',
    data,
  })
  // The PDF comes from the app's own maker, so this also holds writer and reader together.
  expect(await parseEInvoiceToExpense(await pdf.arrayBuffer())).toMatchObject({
    status: 'parsed',
    format: 'cii',
    expenseInput: { vendor: 'Mira Vehling', receiptNumber: 'RE-2026-0007', amountOriginal: 5882.31 },
  })
})

it('reads each invoice of a Spanish file, with what it costs before income tax is withheld', async () => {
  // 100 net is 121 with 21 percent tax, and 106 once 15 are withheld. The second invoice, -50 net,
  // comes to -60.5.
  const file = facturae({ invoices: [[100, 15], [-50]], signature: '<ds:Signature xmlns:ds="urn:ds"/>' })
  expect(await parseEInvoiceToExpense(file)).toMatchObject({
    status: 'parsed',
    canonical: { validationWarnings: [] },
    expenseInput: {
      vendor: 'Grúas del Sur SL',
      receiptNumber: 'A-7',
      occurredAt: '2026-02-19',
      dueDate: '2026-03-05',
      amountOriginal: 121,
      taxRate: 21,
      eInvoice: { sellerVatId: 'ESB12345678', paymentIban: 'ES9121000418450200051332', isSigned: true },
    },
    others: [{ receiptNumber: 'A-8', amountOriginal: -60.5 }],
  })
  // Whoever wrote it chases no more than the customer owes them: the rest went to the tax office.
  expect(await parseEInvoice(file)).toMatchObject({ fields: { amountGross: 106 } })
  // The first is a credit note and the fourth comes to 363, which isOurs turns down. The answer
  // therefore starts with the second, A-8, and not with the first of the file.
  const several = facturae({ invoices: [[-50], [100, 15], [200], [300]] })
  const isOurs = ({ grandTotal }: EInvoiceDocument) => grandTotal < 300
  expect(await parseEInvoice(several, { isOurs })).toMatchObject({
    fields: { invoiceNumber: 'A-8' },
    others: [{ invoiceNumber: 'A-9', amountGross: 242 }],
  })
  // An unread version still yields a draft, which names the version but no figures.
  expect(await parseEInvoiceToExpense(facturae({ version: '3.1' }))).toMatchObject({
    status: 'unsupported',
    expenseInput: { eInvoice: { profile: '3.1', isUnread: true } },
  })
})
