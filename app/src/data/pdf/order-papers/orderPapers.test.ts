/*
 * Takes one accepted quote through the papers that follow from it, an order confirmation and then
 * a delivery note, and checks the German text of their PDFs. Both papers start from the same
 * order, which the tests copy and never change.
 */
import { expect, it } from 'vitest'
import { deliveryNoteSeedFromOrderConfirmation, orderConfirmationOf } from '@/data/order-papers'
import { textOfPdf } from '../../../../test/pdfText'
import { sampleContents } from '../../../../test/sampleInvoices'
import { sampleQuote } from '../../../../test/sampleQuote'
import type { PdfDocuments } from '../pdfDocument'
import { pdfMaker } from '../pdfMaker'

/**
 * Pages are joined and each run of white space becomes one blank, so that a phrase is found even
 * where the paper breaks it into lines.
 */
const textOf = async <Kind extends 'orderConfirmation' | 'deliveryNote'>(
  kind: Kind,
  data: PdfDocuments[Kind],
) =>
  (await textOfPdf(await pdfMaker.makePdf({ kind, locale: 'de', createdAt: '2026-06-01T00:00:00Z', data })))
    .join('\n')
    .replace(/\s+/g, ' ')

/**
 * The discount is taken before tax: 10 % of 2,190 is 219.00, and the remaining 1,971 plus 374.49
 * tax makes 2,345.49.
 */
const quote = sampleQuote({
  acceptedAlternativeSelections: { lenses: 'modern' },
  acceptedOptionalSelections: [],
  globalDiscount: { type: 'percent', value: 10 },
})
const order = { ...orderConfirmationOf(quote), id: 'order', status: 'sent' as const }
const seller = sampleContents.seller ?? {}

it('confirms the chosen lines with their discount, and asks for no money', async () => {
  const record = { ...order, orderConfirmationNumber: 'AB-2026-0001', notes: 'Abholung ab 8 Uhr' }
  const text = await textOf('orderConfirmation', { record, seller })
  // 1,710 and 480, less 10 %, plus 19 %
  for (const part of ['AB-2026-0001', 'ANG-2026-0009', '−219,00', '2.345,49', 'Abholung ab 8 Uhr'])
    expect(text).toContain(part)
  expect(text).not.toMatch(/IBAN|Vintage/)
})

it('names what was handed over, without prices and with a line to sign on', async () => {
  const { lineItems = [], ...seed } = deliveryNoteSeedFromOrderConfirmation({
    ...order,
    orderConfirmationNumber: 'AB-2026-0001',
  })
  // Index 0 is falsy, so only the first line gets another delivered quantity and a note.
  const changed = lineItems.map((line, index) =>
    index ? line : { ...line, actualQuantityDelivered: 2, substitutionNote: 'Einer folgt morgen' },
  )
  const record = { ...seed, id: 'note', status: 'sent' as const, lineItems: changed }
  const text = await textOf('deliveryNote', { record, seller })
  for (const part of [
    'Zur Auftragsbestätigung AB-2026-0001',
    'Einer folgt morgen',
    'Unterschrift Empfänger*in',
  ])
    expect(text).toContain(part)
  // Matches amounts such as 219,00: a digit, a comma and exactly two more digits. A date with full
  // stops passes.
  expect(text).not.toMatch(/\d,\d\d\b/)
})
