/*
 * Makes whole quotes into PDF files and checks the text read back from them, so that sums, legal
 * texts and signature are tested as they are printed. textOf lays the given fields over a sample
 * quote, uses German when the quote names no language, and joins all pages into one line of text.
 */
import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { textOfPdf } from '../../../../test/pdfText'
import { sampleQuote, sampleQuotePaper } from '../../../../test/sampleQuote'
import { pdfMaker } from '../pdfMaker'
import type { QuoteDocument } from './quoteDocument'

async function textOf(given: Partial<Quote>, more: Partial<QuoteDocument> = {}) {
  const quote = sampleQuote(given)
  const data = { ...sampleQuotePaper(quote), ...more }
  const locale = quote.language ?? 'de'
  const pages = await textOfPdf(
    await pdfMaker.makePdf({ kind: 'quote', locale, createdAt: '2026-06-01T00:00:00Z', data }),
  )
  // Where lines break depends on widths, so each stretch of white space becomes one space.
  return pages.join('\n').replace(/\s+/g, ' ')
}

/**
 * In a replacement string "$&" means the whole match, and "<b>" would be markup elsewhere; the
 * name has to come out as typed.
 */
const consumer = { name: 'Jorid Petersen {EMAIL} <b>$&', customerType: 'consumer' as const }

it('counts regular lines alone, and says what may still be chosen', async () => {
  // The regular lines come to 1,710.00; 19 % of that is 324.90, together 2,034.90.
  const text = await textOf({})
  for (const part of ['(630,00)', '(135,00)', 'Zwischensumme 1.710,00', '324,90', '2.034,90'])
    expect(text).toContain(part)
  expect(text).not.toContain('Widerruf')
})

it.each([
  ['percent', 30, '30 %'],
  ['absolute', 500, '500,00'],
] as const)('asks for a deposit also where all is a choice: %s', async (type, value, words) => {
  // With nothing but alternatives there is no fixed total to take 30 % of, so the percentage
  // itself is printed, while 500 stays an amount.
  const packages = ['Whole day', 'Half a day'].map((description) => ({
    id: description,
    description,
    kind: 'alternative' as const,
    alternativeGroupId: 'day',
    quantity: 1,
    unitPrice: 1500,
  }))
  expect(await textOf({ lineItems: packages, deposit: { type, value } })).toContain(`Davon vorab ${words}`)
})

it('names consumers prices with tax that add up to the total', async () => {
  // Net 3 × 0.13, with tax 0.4641: each would be 0.15, and all together 0.45 in place of 0.46.
  const lineItems = ['a', 'b', 'c'].map((id) => ({
    id,
    description: id,
    kind: 'regular' as const,
    quantity: 1,
    unitPrice: 0.13,
    taxRate: 19,
  }))
  const text = await textOf({ customerSnapshot: consumer, lineItems })
  // One line has to carry the extra cent: 0.15, 0.15 and 0.16 make 0.46. The lookahead leaves the
  // following space unread, so that it can begin the next match.
  expect(text.match(/ 0,1[56](?= |$)/g)?.toSorted()).toContain(' 0,16')
  expect(text).toMatch(/Gesamtbetrag EUR 0,46 darin Umsatzsteuer 19 % 0,07/)
  expect(text).toContain('Jorid Petersen {EMAIL} <b>$&')
  expect(text).toContain('Muster-Widerrufsformular')
})

it('prints the terms with the hash of their text, and who signed', async () => {
  const signatureImage =
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const text = await textOf(
    {
      agbAttachmentId: 'abc',
      agbContentHashAtSent: 'abc123',
      signatureEnvelope: {
        id: 's',
        status: 'signed',
        signerName: 'Jorid',
        signatureImage,
        signedAt: '2026-02-19T23:30:00Z',
        selections: { alternatives: { lenses: 'modern' }, options: ['monitor'] },
      },
    },
    { agbText: '1. Alles wird gut.' },
  )
  // 23:30 UTC on 19 February is already 00:30 on the 20th in Berlin.
  for (const part of [
    '1. Alles wird gut.',
    'abc123',
    'Unterschrieben von: Jorid',
    '20. Februar 2026 um 00:30:00 MEZ',
  ])
    expect(text).toContain(part)
  // 1,710, 480 and 135, plus 19 %
  for (const part of ['Auswahl: Moderne Objektive, Monitor für die Regie', 'Gesamtbetrag: 2.766,75 EUR'])
    expect(text).toContain(part)
})
