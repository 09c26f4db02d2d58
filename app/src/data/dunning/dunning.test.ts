/*
 * Checks dunning from the choice of the next stage to the amounts and wording of a letter, with
 * fixed days and rates so that the sums can be recalculated by hand. Most cases start from one
 * invoice of 1,000 that was due on 2025-11-30, and change only what they are about. Letters are
 * added and withdrawn through the same functions that keep the invoice's stage and its flat fee
 * claim, and the amounts are then computed from the resulting invoice.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { normalizeProfileFinancials } from '@/data/companies'
import { type Invoice, invoices, type Mahnung } from '@/data/records/invoices'
import {
  addDaysIso,
  addLetter,
  BasiszinssatzMissingError,
  computeMahnungBreakdown,
  countDunningDue,
  interestNotes,
  letterIdOf,
  listOverdue,
  newRateSince,
  pickNextStage,
  readExternalInvoice,
  resolveMahnungCopy,
  splitInterestPeriods,
  withdrawLastLetter,
} from '.'

/**
 * The entry dated "soon" has no usable day; its 9 percent must not turn up in any period below.
 */
const financials = normalizeProfileFinancials({
  basiszinssatzCurrent: 1.27,
  // Entered in no order.
  basiszinssatzHistory: [
    { rate: 1.27, effectiveFrom: '2026-07-01' },
    { rate: 3.62, effectiveFrom: '2025-07-01' },
    { rate: 2.27, effectiveFrom: '2026-01-01' },
    { rate: 9, effectiveFrom: 'soon' },
  ],
})
const invoice = (more: Partial<Invoice> = {}): Invoice => ({
  id: 'a',
  status: 'sent',
  total: 1000,
  dueDate: '2025-11-30',
  customerSnapshot: {},
  ...more,
})
const letter = (stage: number, day: string, more: Partial<Mahnung> = {}): Mahnung => ({
  id: `letter ${stage}`,
  stage,
  sentAt: `${day}T10:00:00Z`,
  ...more,
})

// Stage -1 means that nothing was sent yet. An optional first stage is offered on day 10, but by
// day 20 it is skipped for the next one. After the last stage the index is null.
it.each([
  [-1, 5, false, { index: 0, thresholdMet: false }],
  [-1, 20, false, { index: 0, thresholdMet: true }],
  [-1, 10, true, { index: 0, thresholdMet: true }],
  [-1, 20, true, { index: 1, thresholdMet: true }],
  [3, 90, true, { index: null, thresholdMet: false }],
])('after stage %i and %i days, the first optional: %s, comes %j', (current, days, isOptional, next) => {
  expect(pickNextStage(current, days, financials.dunningStageFees, [isOptional], 3)).toEqual(next)
  // With no stages configured, the first letter is due at once.
  expect(pickNextStage(-1, 0, [], [], 3)).toEqual({ index: 0, thresholdMet: true })
})

// Base rates change on 1 January and 1 July. A rate from January 2025 is answered with the latest
// change before the day, 2026-07-01, and not with the first one missed. A rate of unknown age
// gives no answer.
it.each([
  ['2026-07-01', '2026-12-31', undefined],
  ['2026-07-01', '2027-01-02', '2027-01-01'],
  ['2025-01-01', '2026-08-15', '2026-07-01'],
  [null, '2026-08-15', undefined],
])('knows on a base rate of %s that on %s another one holds since %s', (basiszinssatzAsOf, day, since) => {
  expect(newRateSince({ basiszinssatzCurrent: 1.27, basiszinssatzAsOf }, day)).toBe(since)
})

// The time of day is ignored, 2028 is a leap year, and a day that doesn't exist gives null instead
// of rolling over into March.
it.each([
  ['2026-02-28', '2026-03-01'],
  ['2028-02-28', '2028-02-29'],
  ['2026-12-31T08:00', '2027-01-01'],
  ['2026-02-30', null],
])('follows %s with %s', (day, next) => {
  expect(addDaysIso(day, 1)).toBe(next)
})

// 31 days at 3.62, 181 at 2.27 and 31 at 1.27 percent, each with 9 or 5 points more.
it.each([
  ['business', 40, 75.33, 1117.83],
  ['consumer', 0, 48.7, 1051.2],
] as const)('demands of a %s what a pencil says', (customerType, verzugspauschale, verzugszinsen, total) => {
  const wanted = { stage: 1, day: '2026-08-01', openAmount: 1000, financials }
  const late = invoice({ customerSnapshot: { customerType } })
  // For a business: 31 × 12.62 + 181 × 11.27 + 31 × 10.27 = 2749.46, times 1000 / 36500 is 75.33.
  // With 2.50 for the letter and the flat 40, that makes 1117.83. The 243 days run from 1 December
  // up to, but not including, 1 August.
  expect(computeMahnungBreakdown(late, wanted)).toMatchObject({
    mahngebuehr: 2.5,
    verzugspauschale,
    verzugszinsen,
    totalDemanded: total,
    verzugStartDate: '2025-12-01',
    daysSinceVerzugStart: 243,
    basiszinssatzUsed: 1.27,
  })
  // A missing base rate is an error only where interest is asked for. Stage 0 asks for none by
  // default and has no fee either, so just the open amount remains.
  const unknown = { ...wanted, financials: normalizeProfileFinancials({}) }
  expect(() => computeMahnungBreakdown(late, unknown)).toThrow(BasiszinssatzMissingError)
  expect(computeMahnungBreakdown(late, { ...unknown, stage: 0 }).totalDemanded).toBe(1000)
  expect(computeMahnungBreakdown(late, { ...unknown, withInterest: false }).verzugszinsen).toBe(0)
  // The flat fee is an amount in euros, so an invoice in another currency doesn't get it.
  expect(computeMahnungBreakdown({ ...late, currency: 'CHF' }, wanted)).toMatchObject({
    verzugspauschale: 0,
    mahngebuehr: 0,
  })
})

// 200 days of 2026 at 1.53 percent, on 1,000 €.
it.each([
  ['AT', 'business', 58.79, 40],
  ['AT', 'consumer', 21.92, 0],
  ['CH', 'business', 27.4, 0],
  ['ES', 'business', 52.22, 40],
  ['ES', 'consumer', 0, 0],
  ['GB', 'business', 0, 0],
] as const)(
  'takes interest by the law of a seller in %s from a %s',
  (country, customerType, interest, fee) => {
    // Interest starts on 2026-01-01, which gives 200 days until 20 July. An Austrian business pays
    // 1.53 + 9.2 = 10.73 percent: 1000 × 10.73 × 200 / 36500 = 58.79.
    const late = invoice({ dueDate: '2025-12-31', customerSnapshot: { customerType } })
    const known = normalizeProfileFinancials({ basiszinssatzCurrent: 1.53, basiszinssatzAsOf: '2026-01-01' })
    const wanted = { stage: 1, day: '2026-07-20', openAmount: 1000, country, financials: known }
    const breakdown = computeMahnungBreakdown(late, wanted)
    expect(breakdown).toMatchObject({ verzugszinsen: interest, verzugspauschale: fee })
    const copy = resolveMahnungCopy({ stage: 1, locale: 'de', customerType, country })
    const [note] = interestNotes(breakdown.periods, breakdown.basiszinssatzSpread, copy)
    // The note may name the base rate only where the interest is built on it; the other cases have
    // a fixed rate or no interest.
    expect(note?.includes('Basiszinssatz')).toBe(
      ['AT', 'ES'].includes(country) && customerType === 'business',
    )
    const unknown = { ...wanted, financials: normalizeProfileFinancials({}) }
    // The Swiss rate doesn't depend on a base rate, so the sum is the same without one and nothing
    // is thrown.
    if (country === 'CH') expect(computeMahnungBreakdown(late, unknown).verzugszinsen).toBe(interest)
  },
)

it('begins with the current rate where all known ones came later', () => {
  // The day on which one period ends is the day the next begins, so no day counts twice. Rates
  // from 2026 lie after the end and add no period.
  expect(splitInterestPeriods('2025-01-01', '2025-08-01', 4, financials.basiszinssatzHistory)).toEqual([
    { from: '2025-01-01', to: '2025-07-01', rate: 4 },
    { from: '2025-07-01', to: '2025-08-01', rate: 3.62 },
  ])
})

// The end is exclusive: until 2 January is a single day and is written without a range, until 3
// January is two days. The percentage is 1.27 plus 9 points.
it.each([
  ['2027-01-02', '1.1.2027: 1 Tag zu 10,27 %'],
  ['2027-01-03', '1.1.2027 – 2.1.2027: 2 Tage zu 10,27 %'],
])('writes how the interest until %s comes about', (to, text) => {
  const copy = resolveMahnungCopy({ stage: 1, locale: 'de' })
  expect(interestNotes([{ from: '2027-01-01', to, rate: 1.27 }], 9, copy)[0]).toContain(text)
})

it.each(['business', 'consumer'] as const)(
  'names German law in letters of German sellers alone, to a %s',
  (customerType) => {
    const textOf = (country?: string) =>
      JSON.stringify(
        resolveMahnungCopy({ stage: 1, locale: 'de', customerType, includePauschale: true, country }),
      )
    // A seller without a country is treated like a German one.
    expect([undefined, 'DE', 'AT'].map((country) => textOf(country).includes('BGB'))).toEqual([
      true,
      true,
      false,
    ])
  },
)

it('claims the flat fee once, also after a later letter was withdrawn', () => {
  const first = addLetter(invoice(), letter(1, '2026-01-10', { verzugspauschale: 40 }))
  const second = addLetter(first, letter(2, '2026-01-24', { verzugspauschale: 0 }))
  // A second letter of a stage that already has one is refused, and the unchanged invoice comes
  // back as the same object.
  expect(addLetter(second, letter(2, '2026-01-25'))).toBe(second)
  const wanted = { stage: 2, day: '2026-01-24', openAmount: 1000, financials }
  // The 40 from the first letter is still owed, but as an earlier fee and not as a new claim.
  expect(computeMahnungBreakdown(first, wanted)).toMatchObject({
    verzugspauschale: 0,
    earlierFees: 40,
  })

  const back = withdrawLastLetter(second, { withdrawalReason: 'paid' })
  // The invoice's stage is one above that of the last letter still standing: 2 with letter 1 left,
  // 0 with none. The claim holds as long as the letter that made it does.
  expect(back).toMatchObject({ dunningStage: 2, verzugspauschaleClaimed: true })
  // The id doesn't depend on whether the letter has been written, so devices that write the same
  // one agree on it. After a withdrawal the stage gets a different id, so the new letter can't be
  // taken for the withdrawn one.
  expect(letterIdOf(second, 2)).toBe(letterIdOf(first, 2))
  expect(letterIdOf(back, 2)).not.toBe(letterIdOf(first, 2))
  const none = withdrawLastLetter(back, {})
  expect(none).toMatchObject({ dunningStage: 0, verzugspauschaleClaimed: false })
  // With both letters withdrawn, the flat fee can be demanded again.
  expect(computeMahnungBreakdown(none, wanted).verzugspauschale).toBe(40)
})

it('waits between two letters as long as between their stages', () => {
  const late = addLetter(invoice(), letter(1, '2026-01-19')) // 50 days after it was due
  const rowOn = (day: string) => listOverdue([late], financials, day)[0]
  // The letter went out late, on day 50, so the next wait counts from its sending and not from the
  // due date: 14 days from 19 January lead to 2 February, 13 days away on the 20th.
  expect(rowOn('2026-01-20')).toMatchObject({ nextStageIndex: 2, isDue: false, daysUntilDue: 13 })
  expect(rowOn('2026-02-02')).toMatchObject({ nextStageIndex: 2, isDue: true, nextStageName: '2. Mahnung' })
})

it('writes to nobody who has paid, and for nothing that is no open invoice', () => {
  // Among the quiet ones are an invoice with only 0.50 left to pay, one that is a single day late,
  // and one without a due date.
  const quiet: Partial<Invoice>[] = [
    ...(['draft', 'pending', 'paid', 'cancelled'] as const).map((status) => ({ status })),
    { isStorno: true },
    { isCreditNote: true },
    { importedFrom: 'sevdesk' as const },
    { deleted: true },
    { paidAmount: 999.5 },
    { dueDate: '2026-01-18' },
    { dueDate: null },
  ]
  const late = quiet.map((more, index) => invoice({ id: `${index}`, ...more }))
  expect(countDunningDue(late, financials, '2026-01-19')).toBe(0)
  // The ordinary invoice counts on the same day, so the zero above comes from the exceptions and
  // not from the date.
  expect(countDunningDue([...late, invoice()], financials, '2026-01-19')).toBe(1)
  // 1000 less 499.99 paid and 500 credited leaves 0.01, too little for a letter. The credit note
  // reduces the invoice it names by id.
  const credited = [
    invoice({ paidAmount: 499.99 }),
    invoice({ id: 'note', isCreditNote: true, creditsInvoiceId: 'a', total: -500 }),
  ]
  expect(countDunningDue(credited, financials, '2026-01-19')).toBe(0)
})

it('keeps one whole letter where two devices wrote the same, and asks nobody', () => {
  const written = (day: string, verzugszinsen: number) =>
    addLetter(invoice(), letter(1, day, { verzugszinsen, verzugspauschale: 0, sourcePayload: { day } }))
  const mine = written('2026-01-10', 7)
  const theirs = written('2026-01-12', 0)
  // The letter is taken whole from one side. Mixing fields could join the day of one with the
  // interest of the other, a letter that nobody ever sent.
  expect(mergeVersions(invoices, { common: invoice(), mine, theirs })).toMatchObject({
    record: theirs,
    refused: [],
  })
})

// Empty bytes still count as content and reach the parser, whose reason is passed on. Failures
// come back as a result with a reason; a rejected promise would fail the test.
it.each([
  [{}, 'no-content'],
  [{ bytes: new Uint8Array() }, 'not-ours'],
  [{ file: new Blob() }, 'unreadable'],
])('says why a bill was not read: %j', async (given, reason) => {
  const readers = {
    parseEInvoice: async () => ({ ok: false as const, reason: 'not-ours' }),
    buildInvoiceDraft: () => Promise.reject(new Error('away')),
  }
  expect(await readExternalInvoice(given, {}, readers)).toEqual({ ok: false, reason })
})
