/*
 * Checks that what belongs to the last row of a paper is never alone on a new page. Each helper
 * prints one kind of paper with a given number of rows and returns the text of its pages. The test
 * then adds row after row across a page's end and looks for the closing part and the last row on
 * the same page.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../test/pdfText'
import { sampleContents, sampleInvoice } from '../../../test/sampleInvoices'
import type { DocumentKind, PdfDocuments } from './pdfDocument'
import { pdfMaker } from './pdfMaker'

/**
 * The full stop ends the number: without it, a search for "Row 1" would also find "Row 10".
 */
const rowsOf = <Row>(count: number, row: (name: string) => Row): Row[] =>
  Array.from({ length: count }, (_, index) => row(`Row ${index + 1}.`))

const pagesOf = async <Kind extends DocumentKind>(kind: Kind, data: PdfDocuments[Kind]) =>
  textOfPdf(await pdfMaker.makePdf({ kind, locale: 'en', createdAt: '2027-01-02T10:00:00Z', data }))

/**
 * The first row has another currency, so the amounts cannot be added up to one sum.
 */
const list = (count: number) =>
  pagesOf('invoiceList', {
    title: '2026',
    papers: [],
    invoices: rowsOf(count, (number) => ({
      number,
      date: '',
      customer: '',
      status: '',
      total: 1,
      currency: number === 'Row 1.' ? 'CHF' : 'EUR',
    })),
  })

/**
 * Each description takes three lines, so far fewer rows fill a page than in the other papers.
 */
const invoice = (count: number) =>
  pagesOf(
    'invoice',
    sampleInvoice({
      lineItems: rowsOf(count, (id) => ({ id, description: `${id}\nA\nB`, quantity: 1, unitPrice: 1 })),
    }),
  )

const deliveryNote = (count: number) => {
  const delivered = { orderedQuantity: 1, actualQuantityDelivered: 1 }
  const lineItems = rowsOf(count, (id) => ({ id, description: id, ...delivered }))
  const record = { id: 'note', status: 'sent' as const, notes: 'Call before you come.', lineItems }
  return pagesOf('deliveryNote', { seller: sampleContents.seller ?? {}, record })
}

/**
 * The last row stands alone in its group: with 36 rows, "Camera" has 35 and "Light" has one, whose
 * heading must not stay behind.
 */
const gearList = (count: number) => {
  const rows = rowsOf(count, (name) => ({ name, quantity: 1 }))
  const group = (name: string, items: typeof rows) => ({
    id: name,
    name,
    notes: '',
    isUncategorized: false,
    items,
  })
  const groups = [group('Camera', rows.slice(0, -1)), group('Light', rows.slice(-1))]
  return pagesOf('subrentalGearList', { renter: 'Mira', name: '', start: '', end: '', groups })
}

const handover = (count: number) => {
  const items = rowsOf(count, (name) => ({
    name,
    quantity: 1,
    parts: [],
    serials: [],
    isChecked: true,
    issues: [],
    note: '',
  }))
  const person = { name: '', lines: [] }
  const place = { at: '', place: '' }
  return pagesOf('handoverNote', {
    kind: 'delivery',
    isPartial: false,
    name: 'Ufer',
    reference: '',
    day: '2027-01-02',
    renter: person,
    owner: person,
    pickup: place,
    return: place,
    period: { start: '', end: '' },
    groups: [{ id: 'a', name: 'Camera', notes: '', isUncategorized: false, items }],
    remarks: 'Call before you come.',
    signatures: [{ name: '', onBehalfOf: '', image: '', signedAt: '' }],
    sheets: [],
    scans: [],
  })
}

// So many rows that the end of a page falls on each place around the last one.
it.each([
  ['the sums of a list', list, 38, 42, /Page/],
  ['the total of an invoice', invoice, 14, 17, /Total EUR/],
  ['the signature on a delivery note', deliveryNote, 30, 32, /signature/],
  ['the signatures of a handover', handover, 35, 38, /Picked up by/i],
  ['a heading', gearList, 36, 40, /Light/],
] as const)('keeps %s with the last row', async (_, print, from, to, mark) => {
  let isCarried = false
  for (let count = from; count < to; count++) {
    // Takes the last page with the mark, since a word like "Page" can stand on several. If no page
    // has it, the next expectation fails.
    const page = (await print(count)).findLast((text) => mark.test(text))
    expect(page, `${count} rows`).toContain(`Row ${count}.`)
    // True once the closing part and the last row share a page that the row before them did not
    // reach, as when Row 39 ends one page and Row 40 begins the next.
    isCarried ||= !page?.includes(`Row ${count - 1}.`)
  }
  // Guards the range itself: if a changed layout moved the page's end out of it, the checks above
  // would pass without testing a break.
  expect(isCarried, 'a page ends before the last row').toBe(true)
})
