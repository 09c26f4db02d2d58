/*
 * Tests the composer from the outside: which blocks show, how they are styled, what the variables
 * turn into, and what the adapters make of records of other papers. Most cases build a tiny
 * payload and look at the finished definition, so they cover the rules, the renderers and the
 * filling in together. The later ones call the adapters and the sums directly and compare plain
 * numbers. All share one English paper with a fixed day of creation.
 */
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { expect, it } from 'vitest'
import type { LayoutBlock } from '@/data/pdf-templates'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { createPaperTexts } from '../../paperTexts'
import { buildPdfTheme } from '../../pdfTheme'
import { deliveryNoteToComposerPayload } from '../adapters/deliveryNote'
import { orderConfirmationToComposerPayload } from '../adapters/orderConfirmation'
import { mapQuoteLineForComposer, quoteToComposerPayload } from '../adapters/quote'
import type { ComposerPayload } from '../composerPayload'
import { mapCustomerForComposer } from '../mapCustomerForComposer'
import { computeVatBreakdown } from '../totals'
import { applyBlockStyle, isBlockVisible } from './blockRules'
import { composeDocumentDefinition } from './composeDocumentDefinition'

const { t } = createPaperTexts('en')
const paper = { t, locale: 'en', createdAt: '2026-02-19T08:00:00.000Z', colors: buildPdfTheme() }
/**
 * The kind comes before the spread, so a case may name another one; without it the paper is an
 * invoice.
 */
const compose = (blocks: LayoutBlock[], payload: Partial<ComposerPayload> = {}): TDocumentDefinitions =>
  composeDocumentDefinition(blocks, { kind: 'invoice', ...payload }, paper)

it('shows a block only to whom it concerns', () => {
  const isShown = (visibility: LayoutBlock['visibility'], payload: Partial<ComposerPayload> = {}) =>
    isBlockVisible({ visibility } as LayoutBlock, { payload: { kind: 'invoice', ...payload } })
  // This snapshot knows a country and nothing else, so the cases with it test the country alone.
  const swiss = { customerSnapshot: { countryCode: 'CH' } }
  // Without a customer there is no type to match, and a block for businesses stays hidden.
  expect(isShown({ customerType: 'business' })).toBe(false)
  expect(isShown({ countryCode: ['DE', 'AT'] })).toBe(false)
  expect(isShown({ countryCode: ['DE', 'AT'] }, swiss)).toBe(false)
  expect(isShown({ countryCode: ['CH'] }, swiss)).toBe(true)
  // Missing lines count as 0, which is below the 1 asked for.
  expect(isShown({ minLineCount: 1 })).toBe(false)
})

it('takes a customer of whom nobody says more for a business in the same country', () => {
  const isShown = (customerSnapshot: CustomerSnapshot, visibility: LayoutBlock['visibility']) =>
    isBlockVisible({ visibility } as LayoutBlock, {
      payload: orderConfirmationToComposerPayload({ record: { customerSnapshot } }, paper),
    })
  // The block asks for both at once, so a bare name passes only if the adapter fills in type and
  // country. The two cases after it show that a value given in the snapshot is kept.
  const atHome: LayoutBlock['visibility'] = { customerType: 'business', countryCode: ['DE'] }
  expect(isShown({ name: 'Fjordlys Film' }, atHome)).toBe(true)
  expect(isShown({ name: 'Jorid', customerType: 'consumer' }, atHome)).toBe(false)
  expect(isShown({ name: 'Gletscher AG', countryCode: 'CH' }, atHome)).toBe(false)
})

it('styles a block, and leaves out what makes no sense', () => {
  // The style below brings one value that counts and two that don't: "justify" is none of the
  // three known alignments and the colour is blank. So "left" stays and no colour appears.
  const node = { margin: [0, 4], alignment: 'left' }
  expect(applyBlockStyle(node, { marginTop: 20, alignment: 'justify' as never, color: ' ' })).toEqual({
    margin: [0, 20, 0, 0],
    alignment: 'left',
  })
})

it('has a footer only where there is something to say', () => {
  const footer = { id: 'f', kind: 'footer', showCompanyLegal: true } as const
  // The legal details are asked for, but the payload has no seller to take them from.
  expect(compose([footer]).footer).toBeUndefined()
  const { footer: draw } = compose([{ ...footer, showPageNumbers: true }])
  // The footer is a function that pdfmake calls for each page, so the test calls it as page 2 of
  // 5.
  expect(JSON.stringify((draw as (page: number, pages: number) => Content)(2, 5))).toContain('Page 2 of 5')
})

it('fills in what it knows, as it stands', () => {
  // The constructor is a name every object inherits. It must come out empty, not as a function
  // written out.
  const text = 'For {{customer.name}}{{customer.constructor}}, {{invoice.number}}'
  // The English text is blank, so the German one is used although the paper is English.
  const { content } = compose([{ id: 't', kind: 'customText', text: { de: text, en: ' ' } }], {
    customerSnapshot: { name: '{{invoice.number}} & Co' },
    invoice: { invoiceNumber: '7' },
  })
  // The variable inside the customer's name stays as text, because replaced text isn't searched
  // again.
  expect(content).toMatchObject([{ __blockId: 't', text: [{ text: 'For {{invoice.number}} & Co, 7' }] }])
  // A block with nothing to say still leaves a node with its id.
  expect(compose([{ id: 'm', kind: 'documentMeta' }]).content).toMatchObject([{ __blockId: 'm', text: '' }])
  const skonto = { percent: 2, withinDays: 10 }
  expect(JSON.stringify(compose([{ id: 's', kind: 'skontoNote' }], { skonto }).content)).toContain(
    '2% discount if paid within 10 days.',
  )
})

it('adds up rates where a paper brings no sums', () => {
  const lines = [
    { taxRate: 7, lineNet: 100 },
    { quantity: 2, unitPrice: 50 },
  ]
  // The second line names no rate and takes the 19 given as the second argument: 2 × 50 is 100 net
  // and 19 tax. The first has 7 % of 100. The higher rate is expected on top, although its line
  // comes last.
  expect(computeVatBreakdown(lines, 19)).toEqual([
    { rate: 19, net: 100, tax: 19 },
    { rate: 7, net: 100, tax: 7 },
  ])
})

it('reads what other papers say of themselves', () => {
  expect(mapCustomerForComposer({ renter_name: 'Studio A' }, { name: 'Studio B' }).name).toBe('Studio A')
  // A blank description gives way to the name of the line.
  expect(mapQuoteLineForComposer({ id: 'l', name: 'Camera', description: ' ' }, 19).description).toBe(
    'Camera',
  )
  const order = orderConfirmationToComposerPayload({ record: { validUntil: '2026-03-01' } }, paper)
  // The day until which the order is valid arrives as the due day, and a missing number as an
  // empty text.
  expect(order.invoice).toMatchObject({ invoiceNumber: '', dueAt: '2026-03-01' })
  const note = deliveryNoteToComposerPayload({ record: { lineItems: [{ quantity: 5 }] } }, paper)
  // With a single quantity in the record, as much counts as delivered as was ordered.
  expect(note.lineItems).toMatchObject([{ orderedQuantity: 5, actualQuantityDelivered: 5 }])
  const quote = quoteToComposerPayload(
    {
      record: {
        taxRate: 19,
        lineItems: [
          { id: 'a', quantity: 1, unitPrice: 100, taxRate: 19, lineDiscount: { type: 'percent', value: 10 } },
          { id: 'b', quantity: 1, unitPrice: 500, taxRate: 19, kind: 'alternative' },
        ],
      },
    },
    paper,
  )
  // Line a is 100 less 10 %, so 90. Line b is an alternative and its 500 stay out. The tax is 19 %
  // of 90, which is 17.1, and the total 107.1.
  expect([quote.subtotal, quote.total]).toEqual([90, 107.1])
})
