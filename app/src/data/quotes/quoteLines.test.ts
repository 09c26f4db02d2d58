/*
 * Checks how the lines, crew, meals, deposit, terms and totals of a quote depend on each other.
 * The tests build small quotes in memory and compare what the functions return; between tests they
 * share nothing but the helper that builds a line. Several feed one result into the next call, so
 * that a line and its person are followed through more than one edit. Where a value should follow
 * an edit, the state before it is passed along too: a value that still equals what was derived
 * from that state moves on, and one that somebody typed stays.
 */
import { isDecided, withCompanions } from '@common/sales/quotes'
import { expect, it } from 'vitest'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { OvertimeTier } from '@/data/records/timesheetProjects'
import {
  buildQuoteStorno,
  crewAfterLines,
  dayBeforeWork,
  editQuoteLines,
  fillQuoteLetter,
  fillTerms,
  formatAuditValue,
  formatQuoteNumber,
  gapsInTerms,
  gearCountOf,
  linesToChoose,
  mostOf,
  perDiemsAfterCrew,
  plannedPerDiems,
  sortQuoteLines,
  subrentalLineCostNote,
  subtotalsOf,
  surchargesOfAgreement,
  togglePerDiem,
  withCrew,
  withDepositBeforeWork,
  withMarkup,
  withoutCrew,
  worthByCurrency,
} from '.'

/**
 * One regular line of quantity 1 without tax, so totals equal the plain sums of prices. The
 * overrides are spread last and win over these defaults.
 */
const line = (id: string, unitPrice: number, more: Partial<QuoteLineItem> = {}): QuoteLineItem => ({
  id,
  unitPrice,
  kind: 'regular',
  quantity: 1,
  taxRate: 0,
  unit: 'Tag',
  ...more,
})

it('orders lines by their places, then by their ids', () => {
  // The input has z before a at the same place 1, so only the comparison of ids can put a first.
  // The line without a place counts as infinitely far down and ends up last.
  const lines = [line('c', 0, { ord: 2 }), line('b', 0), line('z', 0, { ord: 1 }), line('a', 0, { ord: 1 })]
  expect(sortQuoteLines(lines).map(({ id }) => id)).toEqual(['a', 'z', 'c', 'b'])
  expect(sortQuoteLines(undefined)).toEqual([])
})

it('leaves lines alone that nobody has edited, and keeps what the table does not show', () => {
  const gearRef = { kind: 'ownedGear', id: 'cam', baseQuantity: 2, days: 3 } as const
  const stored = [line('a', 10, { ord: 1 }), line('b', 20, { ord: 2, quantity: 6, gearRef, rawCost: 16 })]
  // The edit hands back the very table object for a, and a new one for b. That identity is how an
  // untouched line is recognised, so an edit that copied every line would rebuild them all.
  const [first, second] = editQuoteLines(stored, (lines) =>
    lines.map((one) => (one.id === 'b' ? { ...one, units: 3, quantity: 9, part: 'optional' } : one)),
  )
  expect(first).toBe(stored[0])
  // The table sees b as 2 units for 3 days. With 3 units the product 3 × 3 equals the new quantity
  // 9, so the gear reference takes the new units; the raw cost comes over from the stored line.
  expect(second).toMatchObject({
    kind: 'optional',
    quantity: 9,
    unit: 'Tag',
    rawCost: 16,
    gearRef: { baseQuantity: 3, days: 3 },
  })
})

// The second value is the length of the service in days. 6 over 3 days are 2 units, but 4 is no
// multiple of 3 and becomes 1 unit for 4 days. In the last row 4 × 1 no longer gives 6, so the
// named count is dropped and 6 is divided by the service again.
it.each([
  // What was typed as a quantity: the days of the service decide.
  [{ quantity: 3 }, 3, { units: 1, days: 3 }],
  [{ quantity: 6 }, 3, { units: 2, days: 3 }],
  [{ quantity: 4 }, 3, { units: 1, days: 4 }],
  [{ quantity: 3 }, 0, { units: 1, days: 3 }],
  [{ quantity: 6, baseQuantity: 2, days: 3 }, 0, { units: 2, days: 3 }],
  // Units and days that somebody named, until an older device has changed their product.
  [{ quantity: 4, baseQuantity: 4, days: 1, isCounted: true }, 2, { units: 4, days: 1 }],
  [{ quantity: 6, baseQuantity: 4, days: 1, isCounted: true }, 3, { units: 2, days: 3 }],
])('knows how much gear goes out for %j in %d days', ({ quantity, ...ref }, service, count) => {
  const gearRef = { kind: 'ownedGear' as const, id: 'cam', ...ref }
  expect(gearCountOf(line('a', 10, { quantity, gearRef }), service)).toEqual(count)
})

it('links own gear that somebody chooses for a line that is there already', () => {
  // The chosen gear arrives as a source and is stored as a gear reference instead. As 1 × 3
  // matches the quantity, units and days are kept with it and marked as counted.
  const chosen = { units: 1, days: 3, quantity: 3, sourceRef: { kind: 'ownedGear', id: 'cam' } }
  const [linked] = editQuoteLines([line('a', 0)], (lines) => lines.map((one) => ({ ...one, ...chosen })))
  expect(linked?.gearRef).toEqual({ kind: 'ownedGear', id: 'cam', baseQuantity: 1, days: 3, isCounted: true })
})

it('adds up what counts, and what the customer may choose at most', () => {
  const lineItems = [
    line('a', 100),
    line('sum', 0, { kind: 'subtotal' }),
    line('x', 30, { kind: 'alternative', alternativeGroupId: 'g' }),
    line('y', 50, { kind: 'alternative', alternativeGroupId: 'g' }),
    line('o', 5, { kind: 'optional' }),
    line('b', 1),
    line('all', 0, { kind: 'subtotal' }),
  ]
  // Subtotals run on and do not start again: 100, then 100 + 1. Alternatives and options are left
  // out of both.
  expect([...subtotalsOf(lineItems).values()]).toEqual([100, 101])
  // The dearer alternative and the option join what counts: 100 + 50 + 5 + 1.
  expect(mostOf({ lineItems })).toBe(156)
})

it('keeps crew and its position alike, whichever is edited', () => {
  const quote: Quote = {
    id: 'q',
    crewLines: [{ id: 'ac', dayRate: 400, days: 2 }],
    lineItems: [line('l', 400, { quantity: 2, sourceRef: { kind: 'crew', id: 'ac' } })],
  }
  const { lineItems = [] } = withCrew(quote, 'ac', { dayRate: 450, days: 3 })
  expect(lineItems).toMatchObject([{ unitPrice: 450, quantity: 3 }])
  // The crew passed in still has the old 400 and 2 days, so the new values can only come from the
  // line.
  expect(crewAfterLines(quote.crewLines ?? [], lineItems)).toMatchObject([{ dayRate: 450, days: 3 }])
})

it.each([
  ['hours', { unit: 'hour', quantity: 30, unitPrice: 50 }, { unit: 'hour', quantity: 40, unitPrice: 60 }],
  ['one sum', { unit: 'Pauschal', quantity: 1, unitPrice: 1500 }, { quantity: 1, unitPrice: 2400 }],
])('knows the days and the rate of somebody who is sold by %s', (_, fields, after) => {
  // The link to the person, which both the stored and the edited line need to be matched with the
  // crew.
  const of = { sourceRef: { kind: 'crew', id: 'ac' } }
  // The service runs from 2 to 4 March, both days included, which makes 3 days. Either edited line
  // is worth 1500, so the day rate is 1500 / 3 = 500, whatever the crew entry said before.
  const quote: Quote = {
    id: 'q',
    leistungsdatumStart: '2026-03-02',
    leistungsdatumEnd: '2026-03-04',
    crewLines: [{ id: 'ac', dayRate: 400, days: 1 }],
    lineItems: [line('l', 400, { quantity: 1, unit: 'Tag', ...of })],
  }
  const lineItems = [line('l', 0, { ...fields, ...of })]
  const crewLines = crewAfterLines(quote.crewLines ?? [], lineItems, quote)
  expect(crewLines).toMatchObject([{ dayRate: 500, days: 3 }])
  // More days cost more by the hour, and nothing where one sum was agreed.
  const longer = withCrew({ ...quote, crewLines, lineItems }, 'ac', { days: 4 })
  // By the hour, 30 hours over 3 days are 10 a day: 4 days make 40 hours, and 600 a day makes 60
  // an hour. The one sum becomes 4 × 600 = 2400 once the rate changes.
  expect(withCrew({ ...quote, ...longer }, 'ac', { dayRate: 600 })).toMatchObject({
    crewLines: [{ dayRate: 600, days: 4 }],
    lineItems: [after],
  })
})

it('lets a per diem follow its person, but for what somebody has written there', () => {
  const crewLines = [{ id: 'ac', role: '1st AC', days: 3 }]
  const base: Quote = { id: 'q', crewLines, lineItems: [] }
  const add = { taxRate: 19, rate: 28 }
  const lineItems = togglePerDiem(base, crewLines[0] ?? { id: '' }, add)
  const quote = { ...base, lineItems }
  expect(lineItems).toMatchObject([
    { description: 'Spesen, 1st AC', quantity: 3, unitPrice: 28, taxRate: 19 },
  ])
  // Both the description and the quantity still read as they were derived from the person, so both
  // follow.
  expect(withCrew(quote, 'ac', { days: 5, role: 'DoP' }).lineItems).toMatchObject([
    { description: 'Spesen, DoP', quantity: 5 },
  ])
  // The line gets another id but keeps its other fields, so its person has to be found without
  // that id. Text and quantity now differ from what the person would give.
  const typed = { ...quote, lineItems: [{ ...lineItems[0], id: 'm', description: 'Meals', quantity: 2 }] }
  expect(withCrew(typed, 'ac', { days: 5 }).lineItems).toMatchObject([{ description: 'Meals', quantity: 2 }])
  expect(fillTerms('{{perDiemRate}}', typed)).toMatch(/28,00/)
  // Reckoned from the line as typed, 2 × 28, and not from the 3 days of the person.
  expect(plannedPerDiems(typed)).toBe(56)
  expect(withoutCrew(typed, 'ac')).toEqual({ crewLines: [], lineItems: [] })
})

it('knows the meals that a timesheet brought: one press takes them off, and charges them no second time', () => {
  const me = { id: 'me', isMe: true, days: 3 }
  const sourceRef = { kind: 'timesheet', id: 's' }
  // Work and meals have the same source here; of the two, only the work names time entries.
  const work = line('w', 400, { sourceRef, timeEntryIds: ['t'] })
  const quote: Quote = { id: 'q', crewLines: [me], lineItems: [work, line('m', 28, { sourceRef })] }
  expect(togglePerDiem(quote, me, { taxRate: 19, rate: 28 })).toEqual([work])
  expect(withoutCrew(quote, 'me')).toEqual({ crewLines: [], lineItems: [work] })
  // The meals on the quote belong to somebody else, so this press adds a line instead of taking
  // one off.
  expect(togglePerDiem(quote, { id: 'ac' }, { taxRate: 19, rate: 28 })).toHaveLength(3)
})

it.each(['optional', 'alternative'] as const)(
  'makes meals an option where their person becomes %s',
  (kind) => {
    const crewLines = [{ id: 'ac', days: 3 }]
    const work = line('l', 400, { quantity: 3, sourceRef: { kind: 'crew', id: 'ac' } })
    const quote: Quote = { id: 'q', crewLines, lineItems: [work] }
    const add = { taxRate: 19, rate: 28 }
    // The work is still regular at this point, so the meals start as regular too. The work comes
    // first in the result and is skipped.
    const [, meals] = togglePerDiem(quote, { id: 'ac', days: 3 }, add)
    const sold = { ...quote, lineItems: meals ? [work, meals] : [] }
    const chosen = sold.lineItems.map((one) => (one === work ? { ...one, kind } : one))
    const kindsOf = (lines: Quote['lineItems']) => lines?.map(({ kind }) => kind)
    expect(kindsOf(sold.lineItems)).toEqual(['regular', 'regular'])
    // Meals turn optional in both cases, even where the work itself is an alternative.
    expect(kindsOf(perDiemsAfterCrew(chosen, sold, crewLines))).toEqual([kind, 'optional'])
    // The same holds when meals are added after the work has already become a choice.
    expect(kindsOf(togglePerDiem({ ...quote, lineItems: chosen.slice(0, 1) }, { id: 'ac' }, add))).toEqual([
      kind,
      'optional',
    ])
  },
)

it('takes the meals of whom the customer chooses, and of nobody else', () => {
  const crewLines = ['old hand', 'newcomer', 'driver'].map((id) => ({ id, days: 2 }))
  const choices = [
    { kind: 'alternative', alternativeGroupId: 'ac' },
    { kind: 'alternative', alternativeGroupId: 'ac' },
    { kind: 'optional' },
  ] as const
  const work = crewLines.map(({ id }, index) =>
    line(id, [410, 400, 300][index] ?? 0, { ...choices[index], sourceRef: { kind: 'crew', id } }),
  )
  // Each press gets the lines of the one before, so the meals are appended in the order of the
  // crew. Reading their ids from the fourth line on relies on that.
  const lineItems = crewLines.reduce(
    (lines, crew) =>
      togglePerDiem({ id: 'q', lineItems: lines }, crew, {
        taxRate: 19,
        rate: crew.id === 'newcomer' ? 28 : 14,
      }),
    work,
  )
  const lines = linesToChoose(lineItems)
  const [mealsOfOldHand = '', mealsOfNewcomer = '', mealsOfDriver = ''] = lines.slice(3).map(({ id }) => id)
  const choose = (alternative: string, options: string[]) => ({ alternatives: { ac: alternative }, options })
  // The option left over from the old hand is dropped, and the meals of the newcomer are added
  // without being asked for.
  expect(withCompanions(lines, choose('newcomer', [mealsOfOldHand])).options).toEqual([mealsOfNewcomer])
  const both = withCompanions(lines, choose('old hand', ['driver']))
  expect(both.options).toEqual(['driver', mealsOfOldHand, mealsOfDriver])
  // A choice counts as decided only with the meals that go with it; the bare choice of two people
  // is not enough.
  expect([isDecided(lines, both), isDecided(lines, choose('old hand', ['driver']))]).toEqual([true, false])
  // Meals decide which alternative is dearest: the newcomer comes to 400 + 56 = 456, the old hand
  // to 410 + 28 = 438, though the old hand's own price is higher.
  expect(mostOf({ lineItems })).toBe(400 + 2 * 28 + 300 + 2 * 14)
})

it('charges meals with the VAT of the work that they belong to', () => {
  const crew = { id: 'ac', days: 3 }
  const add = { taxRate: 19, rate: 28 }
  const work = line('w', 450, { taxRate: 7, sourceRef: { kind: 'crew', id: 'ac' } })
  const quote: Quote = { id: 'q', crewLines: [crew], lineItems: [work] }
  const lineItems = togglePerDiem(quote, crew, add)
  const rates = (lines: readonly QuoteLineItem[]) => lines.map(({ taxRate }) => taxRate)
  // The 19 that was passed in gives way to the 7 of the work.
  expect(rates(lineItems)).toEqual([7, 7])
  const taxed = lineItems.map((one) => (one.id === 'w' ? { ...one, taxRate: 19 } : one))
  expect(rates(perDiemsAfterCrew(taxed, { ...quote, lineItems }, [crew]))).toEqual([19, 19])
  // Meals at 0 while the work is at 7: somebody has set this rate, so the later change of the work
  // to 19 must not reach it.
  const typed = lineItems.map((one) => (one.id === 'w' ? one : { ...one, taxRate: 0 }))
  const edited = typed.map((one) => (one.id === 'w' ? { ...one, taxRate: 19 } : one))
  expect(rates(perDiemsAfterCrew(edited, { ...quote, lineItems: typed }, [crew]))).toEqual([19, 0])
})

it.each([
  ['follows the work', '2026-03-01', '2026-09-06'],
  ['stays where somebody has chosen it', '2026-02-10', '2026-02-10'],
])('asks for a deposit by a day that %s', (_, dueDate, after) => {
  const deposit = { type: 'percent' as const, value: 30, dueDate }
  const quote: Quote = { id: 'q', leistungsdatumStart: '2026-03-02', deposit }
  // The new quote comes first, the one before the edit second. 1 March is the day before the old
  // start and moves along; 10 February is not, and stays.
  const moved = withDepositBeforeWork({ ...quote, leistungsdatumStart: '2026-09-07' }, quote)
  expect(moved.deposit).toEqual({ ...deposit, dueDate: after })
})

it.each([
  ['2026-03-01', '2026-03-01'],
  ['2026-03-02', null],
])('asks for no deposit by a day before the quote, written on %s', (issueDate, day) => {
  const quote: Quote = { id: 'q', issueDate, leistungsdatumStart: '2026-03-02' }
  // Work starts on 2 March, so the day before is 1 March. A quote issued on that day can still ask
  // for it, one issued a day later gets null.
  expect(dayBeforeWork(quote)).toBe(day)
  const deposit = { type: 'percent' as const, value: 30, dueDate: day }
  const moved = withDepositBeforeWork(
    { ...quote, deposit, leistungsdatumStart: '2026-03-05' },
    { ...quote, deposit },
  )
  // A null due date was also the derived one, so it follows just like a real day once the new
  // start leaves room for it.
  expect(moved.deposit?.dueDate).toBe('2026-03-04')
})

it('names what the terms leave open before a quote is sent', () => {
  const quote: Quote = { id: 'q', crewLines: [{ id: 'ac', dayRate: 400 }] }
  const text = 'Rate {{baseRate}}, at night {{nightSurcharge}}, {{ foo }}, {{nightSurcharge}}'
  // Gaps come in the order of the text, spelled as they were written, and a repeated one is named
  // once.
  expect(gapsInTerms(text, quote)).toEqual(['{{nightSurcharge}}', '{{ foo }}'])
  const unpriced: Quote = { id: 'q', crewLines: [{ id: 'ac', dayRate: 0 }] }
  // A day rate of 0 is treated as not named, so the placeholder stays open.
  expect(gapsInTerms('Rate {{baseRate}}', unpriced)).toEqual(['{{baseRate}}'])
})

it('takes back as much as was offered, and once accepted what the customer chose', () => {
  const lineItems = [
    line('fee', 1000),
    line('a', 400, { kind: 'alternative', alternativeGroupId: 'studio' }),
    line('b', 500, { kind: 'alternative', alternativeGroupId: 'studio' }),
  ]
  const quote: Quote = { id: 'q', taxTreatment: 'outside_eu', lineItems }
  const chosen = { acceptedAt: '2027-01-02', acceptedAlternativeSelections: { studio: 'b' } }
  // Before acceptance neither alternative counts, so only the fee is taken back. Afterwards the
  // chosen one is added: 1000 + 500.
  expect(buildQuoteStorno(quote).total).toBe(-1000)
  expect(buildQuoteStorno({ ...quote, ...chosen }).total).toBe(-1500)
})

it('says in the terms what holds for each of several people, and once what holds for all', () => {
  const person = (id: string, dayRate: number, days: number) => ({ id, role: id, dayRate, days })
  const crewLines = [person('DoP', 1200, 3), person('Stylist', 600, 3), person('Driver', 300, 1)]
  // Only two of the three people get a line, which keeps the driver's rate and single day out of
  // the text. The other two share 3 days, so that number appears once.
  const lineItems = ['DoP', 'Stylist'].map((id) => line(id, 1, { sourceRef: { kind: 'crew', id } }))
  const quote: Quote = { id: 'q', crewLines, lineItems, leistungsdatumStart: '2027-01-12', language: 'en' }
  const text = '{{role}}: {{baseRate}} for {{baseHours}} hours on {{shootDays}} days'
  // The driver is planned, and not sold.
  expect(fillTerms(text, quote).replaceAll('\u00a0', ' ')).toBe(
    'DoP, Stylist: 1,200.00 € (DoP), 600.00 € (Stylist) for 10 hours on 3 days',
  )
})

it('names the surcharges of an agreement in the terms, but no single one for hours that cost ever more', () => {
  const rules = { id: 'own', nightSurchargePercent: 27.5, sundaySurchargePercent: 50 }
  const tier = { afterHours: 10, upToHours: null, surchargePercent: 25 }
  // No language is set, and the amounts come out in German notation. 400 for 10 hours is 40 an
  // hour, and 25 % on top makes 50. With two tiers there is no single rate, so the placeholder
  // remains.
  const written = (daily: OvertimeTier[]) =>
    fillTerms('{{overtimeRate}} | {{nightSurcharge}} | {{sundaySurcharge}}', {
      id: 'q',
      crewLines: [
        {
          id: 'ac',
          dayRate: 400,
          surchargeModel: surchargesOfAgreement({ ...rules, overtimeTiers: { daily } }),
        },
      ],
    })
  expect(written([tier])).toBe('50,00\u00a0€ | 27,5 % | 50 %')
  expect(written([tier, { ...tier, surchargePercent: 50 }])).toBe('{{overtimeRate}} | 27,5 % | 50 %')
})

it('puts another markup on what something cost, and says so to the seller', () => {
  const rented = line('r', 100, {
    rawCost: 80,
    markupPercentApplied: 25,
    sourceRef: { kind: 'subrental', id: 's' },
  })
  // Stands in for the translation function: it ignores the key and returns the fallback text.
  const english = (_: string, text = '') => text
  // The new markup applies to the raw cost and not to the current price: 80 plus 0 % is 80. A line
  // without a raw cost keeps its price.
  expect(withMarkup([rented, line('own', 50)], 0)).toMatchObject([{ unitPrice: 80 }, { unitPrice: 50 }])
  expect(subrentalLineCostNote(rented, english)).toBe('Raw cost: 80 · Markup: 25%')
  expect(subrentalLineCostNote({ ...rented, sourceRef: { kind: 'project', id: 'p' } }, english)).toBe('')
})

it.each([
  [{ from: null, to: 5 }, '— → 5'],
  [[true, 'x'], 'true, x'],
  [{ a: 1, b: null }, 'a: 1, b: —'],
])('writes %j as %s', (value, text) => {
  expect(formatAuditValue(value)).toBe(text)
})

it('writes numbers with and without a prefix, and refuses bad ones', () => {
  // A missing prefix gives the default one, while null means none at all. Spaces around a prefix
  // are cut, and the counter is padded to four digits.
  expect([
    formatQuoteNumber(1, 2026),
    formatQuoteNumber(1, 2026, ' RE '),
    formatQuoteNumber(1, 2026, null),
  ]).toEqual(['ANG-2026-0001', 'RE-2026-0001', '2026-0001'])
  expect(() => formatQuoteNumber(0, 2026)).toThrow('counter must be a positive integer')
  expect(() => formatQuoteNumber(1, 1999)).toThrow('year out of range')
})

it('fills a letter in one pass, and leaves out the link that nobody has', () => {
  const text = 'Hello {{quoteNumber}}\n\nHere:\n{{quoteLink}}\n\nBye {{other}}'
  // A value that looks like a placeholder is not filled again, and an unknown placeholder stays as
  // it is.
  expect(fillQuoteLetter(text, { quoteNumber: '{{quoteLink}}', quoteLink: 'https://x' })).toBe(
    'Hello {{quoteLink}}\n\nHere:\nhttps://x\n\nBye {{other}}',
  )
  // Without a link the whole paragraph goes, including the words that introduce it.
  expect(fillQuoteLetter(text, { quoteNumber: '1', quoteLink: null })).toBe('Hello 1\n\nBye {{other}}')
})

it('adds up no two currencies, and begins with the euros', () => {
  const quotes = [
    { id: 'a', total: 900, currency: 'CHF' },
    { id: 'b', total: 0.1 },
    { id: 'c', total: 0.2, currency: 'EUR' },
  ]
  // A quote without a currency counts as euros. The sum is rounded, since 0.1 + 0.2 is not exactly
  // 0.3 in floating point.
  expect(worthByCurrency(quotes)).toEqual([
    { currency: 'EUR', worth: 0.3 },
    { currency: 'CHF', worth: 900 },
  ])
})
