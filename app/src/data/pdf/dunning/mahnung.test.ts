/*
 * Checks dunning letters from the sums down to the printed text. `write` computes and composes a
 * letter for an invoice, and `print` makes a real PDF of it and reads the text back, so the tests
 * compare what a customer would see. The first test sends three letters in a row for the same
 * invoice and compares paper and mail. The others look at the heading, an own layout, a withdrawn
 * letter and an own mail template.
 */
import { expect, it } from 'vitest'
import { normalizeProfileFinancials } from '@/data/companies'
import {
  addLetter,
  composeLetter,
  computeMahnungBreakdown,
  letterMail,
  type WrittenLetter,
} from '@/data/dunning'
import { defaultBlocks } from '@/data/pdf-templates'
import type { Invoice } from '@/data/records/invoices'
import { textOfPdf } from '../../../../test/pdfText'
import { sampleContents } from '../../../../test/sampleInvoices'
import { pdfMaker } from '../pdfMaker'
import type { MahnungDocument } from './mahnungPayload'

/**
 * The rate changes twice between the first letter and the last, so interest has to be split at
 * both dates.
 */
const financials = normalizeProfileFinancials({
  basiszinssatzCurrent: 1.27,
  basiszinssatzHistory: [
    { rate: 3.62, effectiveFrom: '2025-07-01' },
    { rate: 2.27, effectiveFrom: '2026-01-01' },
    { rate: 1.27, effectiveFrom: '2026-07-01' },
  ],
})

/**
 * Due on 30 November, so interest runs from 1 December.
 */
const invoiceFor = (customerType: 'business' | 'consumer'): Invoice => ({
  id: 'a',
  status: 'sent',
  total: 1000,
  invoiceNumber: '2026-0042',
  invoiceDate: '2025-11-16',
  dueDate: '2025-11-30',
  customerSnapshot: { name: 'Fjordlys', customerType },
})

/**
 * `openAmount` is always 1000, so the three demands differ only by interest and costs.
 */
function write(invoice: Invoice, stage: number, day: string): WrittenLetter {
  const breakdown = computeMahnungBreakdown(invoice, { stage, day, openAmount: 1000, financials })
  const { seller = {} } = sampleContents
  return composeLetter(
    invoice,
    breakdown,
    { id: `letter ${stage}`, stage, day, sentAt: `${day}T10:00:00Z` },
    { language: 'de', stageNames: financials.dunningStageNames, paper: { seller }, byUid: 'me' },
  )
}

const print = async (letter: WrittenLetter, more: Partial<MahnungDocument> = {}) => {
  const data = { letter, ...more }
  const paper = { kind: 'mahnung' as const, locale: 'de', createdAt: '2026-08-01T00:00:00Z', data }
  return (await textOfPdf(await pdfMaker.makePdf(paper))).join('\n')
}

// With a pencil: 19 days of December; all 31 and 4 of January; 31, then 181 to July, then 31, each at its own rate.
it.each([
  [
    'business',
    [
      ['6,57', '1.049,07'],
      ['11,95', '42,50', '1.059,45'],
      ['75,33', '47,50', '1.132,83'],
    ],
  ],
  [
    'consumer',
    [
      ['4,49', '1.006,99'],
      ['8,12', '2,50', '1.015,62'],
      ['48,70', '7,50', '1.066,20'],
    ],
  ],
] as const)('demands of a %s on paper and by mail what a pencil says', async (customerType, expected) => {
  // Business, first letter: 3.62 % plus 9 points is 12.62 %, and 1000 × 12.62 % × 19 / 365 = 6.57;
  // with 42.50 of costs that makes 1049.07. The second has 11.95 interest, the 42.50 from before
  // and 5.00 new: 1059.45. The third has 75.33, then 47.50 from before and 10.00 new: 1132.83.
  // Consumers pay 5 points over the base rate and no flat fee.
  let invoice = invoiceFor(customerType)
  for (const [index, day] of ['2025-12-20', '2026-01-05', '2026-08-01'].entries()) {
    const letter = write(invoice, index + 1, day)
    const paper = await print(letter)
    const { text } = letterMail(letter)
    for (const amount of expected[index] ?? []) {
      expect(paper).toContain(amount)
      expect(text).toContain(amount)
    }
    // The flat fee may be claimed once, and not from consumers. Later letters carry it within the
    // costs of earlier ones.
    const claimsFlatFee = customerType === 'business' && index === 0
    expect(paper.includes('Pauschale für den Verzug')).toBe(claimsFlatFee)
    expect(paper.includes('Aus früheren Schreiben')).toBe(index > 0)
    // Must come last: the next round finds the costs of this letter only in the invoice that
    // `addLetter` returns.
    invoice = addLetter(invoice, letter)
  }
})

it('names stage and number, and says in an own layout too how to pay', async () => {
  const letter = write(invoiceFor('business'), 2, '2026-08-01')
  expect(await print(letter)).toContain('2. Mahnung · N° 2026-0042 · Stufe 2')
  const own = await print(letter, { layout: { blocks: defaultBlocks('mahnung') } })
  // Exactly one match: the payment details must neither be lost in an own layout nor be printed
  // twice.
  expect(own.match(/IBAN/g)).toHaveLength(1)
  expect(own).toContain('8. August 2026')
  expect(await print({ ...letter, withdrawn: true })).toContain('wurde zurückgezogen')
})

it('fills an own mail in one pass', () => {
  const letter = write(invoiceFor('business'), 1, '2026-08-01')
  // This name holds a placeholder, a tag and `$&`, which `String.replace` reads as "the matched
  // text". Filling in several passes would turn `{invoiceNumber}` into the number; all three must
  // come out as typed.
  const about = { ...letter.sourcePayload.about, customerSnapshot: { name: '{invoiceNumber} <b>$&' } }
  const template = { id: 't', stageIndex: 1, subject: {}, body: { de: 'An {customerName}: {stageName}' } }
  // The template has no subject, so the standard one is used. The customer has no mail address,
  // which leaves `to` empty.
  expect(letterMail({ ...letter, sourcePayload: { ...letter.sourcePayload, about } }, [template])).toEqual({
    to: '',
    subject: '1. Mahnung: Rechnung 2026-0042',
    text: 'An {invoiceNumber} <b>$&: 1. Mahnung',
  })
})
