/*
 * Runs the CSV import and export through the public entry of the folder above, mostly with small
 * tables written out in the test. It pins down which row and field a fault is reported under, the
 * totals that come out, and the paths in the archive. Real records are built and totalled, so the
 * expected sums also depend on the computation of totals.
 */
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import {
  buildInvoiceRecord,
  buildInvoiceZipEntries,
  parseCsvStrict,
  parseInvoiceCsvImport,
  readCsvNumber,
  withTotals,
  writeInvoicesCsv,
} from '..'

// A string in the second place is the expected error message; anything else is the expected
// result.
it.each([
  ['12,50', 12.5],
  ["'-5", -5],
  ['', null],
  [undefined, null],
  ['1.234,50', 'price: ambiguous decimal separator — got "1.234,50"'],
  ['x', 'price: not a finite number — got "x"'],
  [true, 'price: must be a number — got boolean'],
])('reads the number %j', (cell, expected) => {
  // Wrapped in a function, so that `toThrow` can catch the error.
  const read = () => readCsvNumber(cell, 'price')
  if (typeof expected === 'string') expect(read).toThrow(expected)
  else expect(read()).toBe(expected)
})

it('refuses a table whose rows are not alike', () => {
  // The blank line is not counted, so "1,2,3" is row 2.
  expect(() => parseCsvStrict('a,b\n1,2\n\n1,2,3')).toThrow('CSV column count mismatch (row 2)')
  expect(() => parseCsvStrict(null)).toThrow('parseCsvStrict: input must be a string')
})

it('joins two tables to drafts, and names each row that it leaves out', () => {
  // Only the first row is good. The others fail in turn on a repeated id, 60 percent where 50 is
  // the most, 7.5 days and a discount of 101 percent.
  const invoicesCsv = [
    'tempId;customerName;invoiceDate;skontoPercent;skontoDays;globalDiscountPercent',
    'a;Fjordlys Film;19.02.2026;2,5;10;',
    'a;Again;;;;',
    'b;Grünspan;;60;10;',
    'c;Kanal Küste;;2;7,5;',
    'd;Studio Priel;;;;101',
  ].join('\n')
  // Separated by commas, unlike the invoices: each file finds its own separator. The first two
  // lines are good but in reverse order; then come position 0, an empty quantity and an unknown
  // invoice.
  const lineItemsCsv = [
    'invoiceTempId,position,quantity,unitPrice,taxRate,productSku',
    'a,2,1,50,19,',
    'a,1,2,100,7,K-1',
    'a,0,1,1,19,',
    'a,3,,1,19,',
    'x,1,1,1,19,',
  ].join('\n')
  const products = new Map([['K-1', 'p']])
  const { drafts, invoiceErrors, lineItemErrors } = parseInvoiceCsvImport({
    invoicesCsv,
    lineItemsCsv,
    products,
  })
  // 2 × 100 plus 7% is 214, and 50 plus 19% is 59.50, together 273.50. The skonto doesn't lower
  // the total.
  expect(drafts).toMatchObject([
    {
      status: 'draft',
      invoiceDate: '2026-02-19',
      dueDate: '2026-03-05',
      total: 273.5,
      skonto: { percent: 2.5, withinDays: 10 },
      lineItems: [
        { position: 1, unitPrice: 100, productId: 'p' },
        { position: 2, unitPrice: 50 },
      ],
    },
  ])
  expect(invoiceErrors.map(({ rowIndex, field }) => [rowIndex, field])).toEqual([
    [2, 'tempId'],
    [3, 'skonto.percent'],
    [4, 'skonto.withinDays'],
    [5, 'globalDiscount.value'],
  ])
  expect(lineItemErrors.map(({ rowIndex, message }) => `${rowIndex} ${message}`)).toEqual([
    '3 position must be a positive integer',
    '4 quantity is required',
    '5 Orphan line: no invoice with tempId "x"',
  ])
  // The first table lacks both needed columns, which makes two errors; the blank second one adds
  // none.
  expect(parseInvoiceCsvImport({ invoicesCsv: 'x\n1', lineItemsCsv: ' ' }).headerErrors).toHaveLength(2)
})

it.each([
  ['currency', 'EURO', { reason: 'notListed', allowed: expect.arrayContaining(['EUR', 'CHF']) }],
  ['paymentTermsPreset', '14 days', { reason: 'notListed', allowed: expect.arrayContaining(['net14']) }],
  ['customerCountryCode', 'Germany', { reason: 'noCountry' }],
  ['skontoPercent', '2', { field: 'skonto.withinDays', reason: 'missing' }],
])('says what is wrong with a row whose %s is %j', (column, cell, expected) => {
  // The column under test is the only one besides the needed two, so a percentage arrives without
  // its days.
  const invoicesCsv = `tempId;customerName;${column}\na;Fjordlys Film;${cell}`
  expect(parseInvoiceCsvImport({ invoicesCsv }).invoiceErrors).toEqual([expect.objectContaining(expected)])
})

/**
 * The fields are laid over the record before the totals are computed, so a discount or tax
 * treatment given here counts. By default the total is 119.00.
 */
const invoice = (fields: Partial<Invoice>, unitPrice = 100): Invoice =>
  withTotals({
    ...buildInvoiceRecord({ invoicePayload: { items: [{ id: 'l', quantity: 1, unitPrice, taxRate: 19 }] } }),
    ...fields,
  })

it('exports sums that spreadsheets can add up, and only tax that is charged', () => {
  const rows = parseCsvStrict(
    writeInvoicesCsv([
      invoice({ invoiceNumber: 'RK-2026-0001', customerSnapshot: { name: '=1+1' } }, -100),
      invoice({ taxTreatment: 'reverse_charge' }),
      invoice({ globalDiscount: { type: 'percent', value: 50 } }),
    ]),
  ).rows
  // Half of 100 is 50, with 9.50 tax 59.50. The negative sum gets no apostrophe and stays a
  // number, unlike the name that starts with "=".
  expect(rows.map(({ total, vatBreakdown }) => [total, vatBreakdown])).toEqual([
    ['-119.00', '19%: -19.00'],
    ['100.00', ''],
    ['59.50', '19%: 9.50'],
  ])
  expect(writeInvoicesCsv([invoice({ customerSnapshot: { name: '=1+1' } })])).toContain("'=1+1")
  // German form: semicolons between the cells and commas before the cents.
  expect(writeInvoicesCsv([invoice({})], { locale: 'de' })).toContain(';119,00;EUR;standard;19%: 19,00;')
})

it('reads 1.200 of a German table as its spreadsheet meant it, and names a discount that it does not know', () => {
  const { drafts, unread } = parseInvoiceCsvImport({
    invoicesCsv: 'tempId;customerName;Rabatt\na;Fjordlys Film;10',
    lineItemsCsv: 'invoiceTempId;position;quantity;unitPrice;taxRate\na;1;2;1.200;0',
  })
  // 2 × 1200; had the dot been read as a decimal sign, this would be 2.40.
  expect(drafts).toMatchObject([{ total: 2400 }])
  expect(unread).toEqual(['Rabatt'])
})

it('gives each invoice a place of its own in the archive', async () => {
  // With neither number nor customer name, both are called "draft" and fall into the same year.
  const drafts = [invoice({ invoiceDate: '2026-02-01' }), invoice({ invoiceDate: '2026-03-01' })]
  const numbered = invoice({ invoiceNumber: 'A/B-2025-0001', invoiceDate: '2025-12-31' })
  const entries = await buildInvoiceZipEntries([...drafts, numbered], {
    getPdfBlob: async () => new Blob(['x']),
    getFacturXXml: async ({ invoiceNumber }) => (invoiceNumber ? '<x/>' : ''),
  })
  // The slash in the number opens no folder, and the drafts have no XML because their callback
  // returned an empty string.
  expect(entries.map(({ path }) => path)).toEqual([
    'index.csv',
    '2026/draft.pdf',
    '2026/draft 2.pdf',
    '2025/A_B-2025-0001.pdf',
    '2025/A_B-2025-0001-factur-x.xml',
  ])
})
