/*
 * Exercises the path of a rental offer from pasted text to prices in the gear list. Text becomes
 * items, sums, dates and unread lines; these are then matched with project rows, compared in a
 * report, or written into the suppliers of the rows as day rates. The early tests check the steps
 * one by one, the later ones run them in sequence on one project. Those projects are partial
 * literals cast through unknown, so the type checker won't tell when the code under test starts to
 * need another field.
 */
import { expect, test } from 'vitest'
import { chargeByTerms, rentalSpendOf } from '@/data/analytics'
import { providerPricingSummary } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { Project } from '@/types'
import {
  compareWithGearList,
  generateComparisonReport,
  matchQuoteItemsToProject,
  readQuoteText,
  withOffer,
  withQuotedPrices,
} from '.'
import { quoteNameSimilarity, readName } from './nameSimilarity'
import { calculateQuoteSubtotal } from './quoteParser'

/**
 * The defaults are what a line yields that states nothing more: one piece and no price. Null means
 * that no price was given, which differs from 0, a price of nothing.
 */
const item = (
  name: string,
  quantity = 1,
  dailyRate: number | null = null,
  lineTotal: number | null = null,
) => ({
  name,
  quantity,
  dailyRate,
  lineTotal,
})

// The scores are compared exactly. Case, outer blanks and the order of words don't count, but a
// differing model number brings two names down to 0.5. That is below the 0.6 which
// validateQuoteItemsAgainstLibrary asks for, so neighbouring models aren't taken for each other
// there.
test.each([
  ['ARRI Alexa Mini', 'Alexa Mini', 0.9],
  ['Sony FX6', 'Sony FX3', 0.5],
  ['Sony FX3', 'Sony FX30', 0.5],
  ['Lens Kit', 'Kit Lens', 1],
  [' tripod', 'Tripod', 1],
  ['', 'Tripod', 0],
])('"%s" and "%s" have %d in common', (a, b, score) => {
  expect(quoteNameSimilarity(readName(a), readName(b))).toBe(score)
})

test('each line of the project answers one line of the quote', () => {
  const tripod = { id: 't', name: 'Tripod', quantity: 2 }
  const other = { id: 'o', name: 'Matte box', quantity: 1 }
  // Two quote lines compete for one project row. The first takes it, so the second gets null with
  // confidence 0, and a row is never counted twice here.
  const result = matchQuoteItemsToProject([item('Tripod', 2), item('Tripod')], [tripod, other])
  expect(result.matches.map(({ projectItem, confidence }) => [projectItem, confidence])).toEqual([
    [tripod, 1],
    [null, 0],
  ])
  expect(result.unmatchedProjectItems).toEqual([other])
})

test.each([
  ['Bebob V150micro V-Mount Akku', 'Bebob V150micro (V-Mount)'],
  ['LBUS Kabel 0,5 m', 'LBUS Cable 0.5 m'],
])('"%s" of a quote is the "%s" of the gear list', (quoted, name) => {
  const listed = { id: 'a', name, quantity: 1 }
  // toBe compares identity: the match has to hand back the project's own object, not a copy of it.
  expect(matchQuoteItemsToProject([item(quoted)], [listed]).matches[0]?.projectItem).toBe(listed)
})

test('a line that costs nothing adds nothing, and one without a quantity counts once', () => {
  // The stated sum of 0 wins over 2 × 50, the quantity 0 counts as 1 and gives 10, and the null
  // entry adds no money but is still among the 3 counted.
  expect(calculateQuoteSubtotal([item('a', 2, 50, 0), item('b', 0, 10), null])).toEqual({
    calculatedSubtotal: 10,
    itemCount: 3,
  })
  // Input that is no list gives zeros instead of an error.
  expect(calculateQuoteSubtotal('no list')).toEqual({ calculatedSubtotal: 0, itemCount: 0 })
})

test('an empty quote only lacks what the project needs', () => {
  const quote: ParsedRentalQuote = {
    items: [],
    total: null,
    subtotal: 90,
    rentalStartDate: '2026-01-29',
    rentalEndDate: '2026-03-30',
  }
  const result = matchQuoteItemsToProject([], [{ id: 't', name: 'Tripod', quantity: 1 }])
  const { summary, recommendations } = generateComparisonReport(quote, result)
  // With no total, the subtotal of 90 stands in. The period includes both its first and last day:
  // 3 in January, 28 in February and 30 in March make 61.
  expect(summary).toMatchObject({ quoteTotal: 90, rentalPeriod: { days: 61 } })
  expect(recommendations).toEqual([
    '1 item(s) in your project are missing from the quote. Request these from the rental house.',
  ])
})

// Many of these lines are ambiguous until their numbers are multiplied. In "Panel;2;4;90;720" the
// 4 must be days, as 2 × 4 × 90 = 720; in "2 Panel 3 Stk 90,00 € 270,00 €" the 3 are the pieces,
// as 3 × 90 = 270. A price per piece without a day, such as "à 10,00 €" for two, becomes the line
// total 20 and leaves the day rate null, while "/Tag" makes it a day rate.
test.each([
  ['2x Skerra 7', item('Skerra 7', 2)],
  ['2 Stk. Stativ 150 mm   38,00 €   1.976,00 €', item('Stativ 150 mm', 2, 38, 1976)],
  ['1.\t2\tTarn K8 body set\t290.00\t15,080.00', item('Tarn K8 body set', 2, 290, 15080)],
  ['Card reader | 2 | 12.00 | 624.00', item('Card reader', 2, 12, 624)],
  ['3 Monitor 17" 45,00 €/Tag', item('Monitor 17"', 3, 45)],
  ['Transport Hamburg–Kiel 280,00 EUR', item('Transport Hamburg–Kiel', 1, null, 280)],
  ['1× Velden Zoom 45–135 mm', item('Velden Zoom 45–135 mm')],
  ['- Tripod: 25,- €', item('Tripod', 1, null, 25)],
  ["2 Stk. Panel Fr. 1'250.– Fr. 2'500.–", item('Panel', 2, 1250, 2500)],
  ['2x Panel 25.–/Tag', item('Panel', 2, 25)],
  ['Tripod\t2\t€ 25,00\tCHF 50.00', item('Tripod', 2, 25, 50)],
  ['• 2 Panels: 90 €/Tag', item('Panels', 2, 90)],
  ['2 x Panel à 10,00 € = 20,00 €', item('Panel', 2, 10, 20)],
  ['2x Panel à 10,00 €', item('Panel', 2, null, 20)],
  ['2x Panel, je 10 €', item('Panel', 2, null, 20)],
  ['2x Panel 10 € pro Stück', item('Panel', 2, null, 20)],
  ['2x Panel 10.00 each', item('Panel', 2, null, 20)],
  ['2x Panel à 10 €/Tag', item('Panel', 2, 10)],
  ['Panel;2;4;90;720', item('Panel', 2, 90, 720)],
  ['Panel  2,00 Stk  90,00 EUR  180,00 EUR', item('Panel', 2, 90, 180)],
  ['Panel\t8,00\tStk\t10,00\t80,00', item('Panel', 8, 10, 80)],
  ['8,00\tStk\tPanel\t10,00\t80,00', item('Panel', 8, 10, 80)],
  ['Panel\t8,00\t3,00\t10,00\t240,00', item('Panel', 8, 10, 240)],
  ['1\tPanel\t750,00\t2,5\t1.875,00', item('Panel', 1, 750, 1875)],
  ['2;Panel;90;4;720', item('Panel', 2, 90, 720)],
  ['4 Card\t3\t10,00\t120,00', item('Card', 4, 10, 120)],
  ['8 4x4 Floppy 20,00 160,00', item('4x4 Floppy', 8, 20, 160)],
  ['2 Panel 3 Stk 90,00 € 270,00 €', item('Panel', 3, 90, 270)],
  ['Velden 50 2 40,00 80,00', item('Velden 50', 2, 40, 80)],
  ['1 Tripod 18 45,00 45,00', item('Tripod 18', 1, 45, 45)],
  ['3 Panel 4 10,00 120,00', item('Panel', 3, 10, 120)],
  ['Tripod 02.03.2027 – 05.03.2027 45,00 180,00', item('Tripod', 1, 45, 180)],
  ['4 x V-Mount 150 Wh\t9,00', item('V-Mount 150 Wh', 4, null, 9)],
])('reads the line "%s"', (line, expected) => {
  // The list must have exactly this one item, and unread must be empty: a line that is read but
  // also reported as unreadable fails.
  expect(readQuoteText(line)).toMatchObject({ items: [expected], unread: [] })
})

test.each([
  ['with', 'Pos Menge Bezeichnung Preis/Tag Total CHF\n'],
  ['without', ''],
])('reads positions and quantities that single blanks part, %s a head', (_, head) => {
  // The first number is the position, the second the quantity. The prices bear this out: 1 × 1250,
  // 3 × 18 and 2 × 20 each go 6 times into their line totals, whereas positions taken as
  // quantities would give 6, 9 and 4 days.
  const lines = ["1 1 Tarn K8 1'250.00 7'500.00", '2 3 Panel 18.00 324.00', '3 2 Tripod 20.00 240.00']
  expect(readQuoteText(`${head}${lines.join('\n')}`)).toMatchObject({
    items: [item('Tarn K8', 1, 1250, 7500), item('Panel', 3, 18, 324), item('Tripod', 2, 20, 240)],
    unread: [],
  })
})

test('reads sums and days, leaves out heads and taxes, and shows what it can’t read', () => {
  const text = `Angebot für Kaltes Ufer
Mietzeitraum: 29.1. – 30.3.2026

Pos.\tBezeichnung\tMenge\tEinzelpreis\tGesamt
1\tTarn K8\t2 Stk.\t290,00\t580,00
2\tTransport\t1\t280,00
Zwischensumme\t1.250,00 €
zzgl. 19 % MwSt.\t237,50 €
Gesamtbetrag\t1.487,50 €`
  // The whole result is compared, so nothing else may turn up in it. The start "29.1." has no year
  // and takes that of the end. The table head and the tax line vanish silently; only the opening
  // sentence is reported as unread.
  expect(readQuoteText(text)).toEqual({
    items: [item('Tarn K8', 2, 290, 580), item('Transport', 1, null, 280)],
    subtotal: 1250,
    total: 1487.5,
    currency: 'EUR',
    rentalStartDate: '2026-01-29',
    rentalEndDate: '2026-03-30',
    unread: ['Angebot für Kaltes Ufer'],
  })
})

const camera = ['Body 950', 'Primes 500']
const both = [...camera, 'Panel 300']

// A category repeats money that its lines already hold: 1,450 is 950 + 500. With a stated net of
// 1,830 the categories must go, since 1,450 + 300 + 80 reaches it without them. In the last row
// 1,450 + 950 + 500 is the stated 2,900 itself, so the camera line is a thing with its own price.
// Where only the sum with tax is known, the tax comes off first: 2,082.50 − 332.50 = 1,750.
test.each([
  ['none is stated', both, '{camera}\n{lights}'],
  [
    'transport follows them',
    [...both, 'Transport 80'],
    '{camera}\n{lights}\nTransport 80,00\nNetto 1.830,00',
  ],
  ['a discount follows them', both, '{camera}\n{lights}\nRabatt 10 % -175,00\nNetto 1.575,00'],
  ['one has a single line', ['Panel 300'], '{lights}\nNetto 300,00'],
  ['only the sum with tax is stated', both, '{camera}\n{lights}\nMwSt. 332,50\nGesamt 2.082,50'],
  ['the lines add up to less', ['Kit 60', 'Tripod 40', 'Head 10'], 'Kit 60,00\nTripod 40,00\nHead 10,00'],
  ['the offer counts them', ['Camera 1450', ...camera], '{camera}\nNetto 2.900,00'],
])('tells categories with sums from gear: %s', (_, expected, text) => {
  const { items } = readQuoteText(
    text
      .replace('{camera}', 'Camera 1.450,00\n1x Body 950,00\n1x Primes 500,00')
      .replace('{lights}', 'Lights 300,00\n2x Panel 150,00 300,00'),
  )
  expect(items.map(({ name, lineTotal }) => `${name} ${lineTotal}`)).toEqual(expected)
})

test.each([
  [
    'Kamera 1.450,00\n1x Body\n1x Primes\nLicht & Grip 300,00\n2x Panel\nNetto 1.750,00',
    'Body, Primes, Panel',
  ],
  ['Camera department 1450.00\n1x Body\nLighting 300.00\n2x Panel', 'Body, Panel'],
  [
    'Kamerapaket Tarn 1.450,00\n1x Body\nPrime set 300,00\n1x 35 mm',
    'Kamerapaket Tarn, Body, Prime set, 35 mm',
  ],
])(
  'takes the sum of a department for no gear, where its things have no price of their own: %j',
  (text, names) => {
    const { items, subtotal } = readQuoteText(text)
    expect(items.map(({ name }) => name).join(', ')).toBe(names)
    // The 1,750 must survive in each case: as the stated net, as the sum of the dropped
    // departments (1,450 + 300), or, for packages with names of their own, as the prices of the
    // lines that stay.
    expect(subtotal ?? calculateQuoteSubtotal(items).calculatedSubtotal).toBe(1750)
  },
)

test.each([
  ['days before the prices', '2\tBody\t3\t100,00\t600,00\nNetto\t600,00', 600],
  [
    'a discount on each line',
    'Pos Artikel Menge Tage Preis Rabatt Summe\n1  Body  2  3  125,00  20%  600,00',
    null,
  ],
  ['francs before the amount', '2x Body CHF 100.00 CHF 600.00\nTotal exkl. MWST CHF 600.00', 600],
  [
    'sums below each category',
    '2x Body 100,00 600,00\nZwischensumme A 600,00\n1x Grip 90,00\nZwischensumme B 90,00',
    null,
  ],
  ['two numbered lines', '1\tBody\t2\t100,00\t600,00\n2\tGrip\t1\t90,00\t90,00\nNetto\t690,00', 690],
  [
    'sums that are counted as one piece',
    '2\tBody\t100,00\t600,00\n1\tSumme netto\t600,00\n1\tMwSt 19 %\t114,00\n1\tGesamt\t714,00',
    600,
  ],
  ['a deposit', '2x Body 100,00 600,00\nNetto 600,00\nKaution 1.000,00', 600],
])('reads an offer with %s', (_, text, subtotal) => {
  const quote = readQuoteText(text)
  const [body, ...others] = quote.items
  expect(body).toMatchObject({ name: 'Body', quantity: 2, lineTotal: 600 })
  // With a discount on the line, the day rate stays the one before it: 2 × 3 × 125 is 750, and 20%
  // off gives the line total of 600.
  expect(body?.dailyRate).toBe(text.includes('125') ? 125 : 100)
  expect(others.map(({ name, quantity }) => `${quantity}x ${name}`)).toEqual(
    text.includes('Grip') ? ['1x Grip'] : [],
  )
  // Null is expected where the text only has sums of single categories, as none of them is the sum
  // of the offer. A deposit mustn't replace the net sum either.
  expect(quote.subtotal).toBe(subtotal)
})

test('takes the number of what comes with a camera for no price, and so the camera’s category for none of its gear', () => {
  // If the 2 were read as a price, the lines below the category would cost 902 instead of the
  // stated 900, and the category would stay in the list as a thing.
  const { items } = readQuoteText('Kamera\t\t900,00\nBody\t1\t900,00\nGriff\t2\nNetto\t\t900,00')
  expect(items).toEqual([item('Body', 1, null, 900), item('Griff', 2)])
})

test.each(['Body\t900,00', '2\tBody\t5\t90,00\t900,00', '2x Body\t5\t90,00\t900,00', 'Netto\t2\t950,00'])(
  'takes a bare number for a price where no other line has its pieces there: %j',
  (line) => {
    const { items } = readQuoteText(`Transport\t50\n${line}`)
    // Only the transport is checked: its 50 has to remain a price whatever shape the following
    // line has.
    expect(items[0]).toEqual(item('Transport', 1, null, 50))
  },
)

// In the first text the net decides: 900 + 50 = 950 leaves nothing for the cable, so its 10 are
// pieces. In the second the empty cell puts the 50 into the column of prices, while the 10 stands
// in that of the quantities.
test.each([
  ['the sum of the offer', 'Body\t1\t900,00\nCable\t10\nTransport\t50\nNetto\t\t950,00'],
  ['its column', 'Body\t1\t900,00\nCable\t10\nTransport\t\t50'],
])('tells by %s that a bare number is a price, and another one of pieces', (_, text) => {
  expect(readQuoteText(text).items.slice(1)).toEqual([item('Cable', 10), item('Transport', 1, null, 50)])
})

test.each([
  ['Sub Total  690.00\nGST 10%  69.00\nBalance due  759.00', 690, 759],
  ['Nettowarenwert  690,00\nzzgl. gesetzl. MwSt.  131,10\nEndpreis  821,10', 690, 821.1],
])('takes sums and taxes for no gear, whatever a house calls them: %j', (text, subtotal, total) => {
  const quote = readQuoteText(`Body  1  690,00\n${text}`)
  expect(quote).toMatchObject({ items: [item('Body', 1, null, 690)], subtotal, total })
})

test('takes gear for no sum that is called like one', () => {
  // Each name starts like the label of a sum. Their prices, 450 + 12 + 90, make the 552 of the
  // real sum line, so losing one of them would be noticed.
  const gear = ['Gesamtpaket Kamera\t450,00', 'Net 4x4\t12,00', 'Total station\t1\t90,00']
  const { items, total } = readQuoteText([...gear, 'Sum\t\t552.00'].join('\n'))
  expect(items.map(({ name }) => name)).toEqual(['Gesamtpaket Kamera', 'Net 4x4', 'Total station'])
  expect(total).toBe(552)
})

test('takes no thing for a category that costs as much as the others, where the sum of the offer counts it', () => {
  // The body costs as much as lens and tripod together, just like a category. The stated 1,000 is
  // only reached with all three, and that check comes before any search for categories.
  const { items, unread } = readQuoteText('Body 500,00\nLens 300,00\nTripod 200,00\nNetto 1.000,00')
  expect([items.length, unread]).toEqual([3, []])
})

/**
 * Gives one entry per row in list order, undefined where there is no rate. It looks at the first
 * supplier only and leaves out temporary gear.
 */
const ratesOf = ({ categories }: Project) =>
  categories.flatMap(({ items }) => items.map((row) => row.providerAssignments?.[0]?.customRate))

test('rented gear without a day rate costs what the house offers', () => {
  const row = (name: string, quantity: number, customRate?: number) => ({
    id: name,
    name,
    quantity,
    status: 'included',
    providerAssignments: [{ id: `a ${name}`, type: 'rental', rentalHouseIds: ['h'], customRate }],
  })
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    rental_start_date: '2026-03-01',
    rental_end_date: '2026-03-05',
    categories: [
      {
        id: 'c',
        name: 'Camera',
        items: [row('Tarn K8', 2), row('Crane', 1, 80), row('Tripod', 1), row('Cart', 1)],
      },
    ],
    temporaryGear: [],
  } as unknown as Project
  const text = '1x Tarn K8 290,00 1.160,00\n1x Crane 500,00\n2x Tripod 10,00 €/Tag'
  // The project lasts five days. One camera is offered for 1,160, so the row of two costs 2,320;
  // the crane keeps its typed 80 a day and costs 400, not the 500 offered.
  const priced = withQuotedPrices(providerPricingSummary(project, {}), readQuoteText(text))
  expect(
    priced.flatMap(({ lineItems }) =>
      lineItems.map(({ item, hasPrice, pricing }) => [item.name, hasPrice && pricing.finalPrice]),
    ),
  ).toEqual([
    ['Tarn K8', 2320],
    ['Crane', 400],
    ['Tripod', 50],
    ['Cart', false],
  ])
  // The gear list has the same prices for a day, until the house offers others.
  const offered = withOffer(project, readQuoteText(text))
  // A rate covers the whole row, not one piece: 2,320 over five days is 464 for both cameras.
  expect(ratesOf(offered)).toEqual([464, 80, 10, undefined])
  // The second offer names the tripod only, so the camera loses the rate that the same house gave
  // it before. The crane's 80 was typed, has no agreed rate beside it, and stays.
  expect(ratesOf(withOffer(offered, readQuoteText('1x Tripod 12,00 €/Tag')))).toEqual([
    undefined,
    80,
    12,
    undefined,
  ])
  const discounted = readQuoteText('1x Cart 500,00\nRabatt -50,00')
  expect(ratesOf(withOffer(project, discounted)), 'five days for 450').toEqual([undefined, 80, undefined, 90])
  // An offer in francs writes no rates at all; its amounts aren't taken over as if they were in
  // the project's currency.
  expect(ratesOf(withOffer(project, readQuoteText('1x Cart CHF 500.00'))), 'francs').toEqual([
    undefined,
    80,
    undefined,
    undefined,
  ])
  // Five days of a project that has none yet: their sum is no rate for one.
  const undated = { ...project, rental_start_date: '', rental_end_date: '' }
  expect(ratesOf(withOffer(undated, readQuoteText('1x Cart 500,00')))).toEqual([
    undefined,
    80,
    undefined,
    undefined,
  ])
})

test.each([
  ['a shoot with days off', ['2026-03-02', '2026-03-03'], ['2026-03-06', '2026-03-06'], {}],
  [
    'a house that counts a weekend as one day',
    ['2026-03-06', '2026-03-09'],
    [],
    { weekend_rate_multiplier: 1 },
  ],
  ['a house with a discount for months', ['2026-03-02', '2026-04-10'], [], { monthly_discount_percent: 20 }],
])('the budget has the sum that was offered for %s', (_, first, second, terms) => {
  // An empty second period has no start and is dropped here, so such a project has one period
  // only.
  const shootingPeriods = [first, second].flatMap(([start, end]) =>
    start ? [{ id: start, start, end }] : [],
  )
  const supplier = { id: 'a', type: 'rental', rentalHouseIds: ['h'] }
  const items = [{ id: 'r', name: 'Cart', quantity: 2, providerAssignments: [supplier] }]
  const project = {
    shootSchedule: { shootingPeriods },
    categories: [{ id: 'c', name: 'Gear', items }],
    temporaryGear: [],
  } as unknown as Project
  const spendOf = (one: Project) =>
    rentalSpendOf(one, [{ id: 'h', name: 'Kranich', custom_pricing_rules: terms }])
  const offered = withOffer(project, readQuoteText('2x Cart 600,00'))
  // A line total is already the full price, so the terms of the house mustn't change it again on
  // its way through the day rate. The tolerance of 0.05 leaves room for rounding.
  expect(spendOf(offered)).toBeCloseTo(600, 1)
  // A day rate is paid by the terms of the house.
  const { days, discount } = chargeByTerms(project, terms)
  const daily = withOffer(project, readQuoteText('2x Cart 50,00 €/Tag'))
  // Two carts at 50 make 100 a day. Here the terms do apply, to the number of days charged as well
  // as to the discount.
  expect(spendOf(daily)).toBeCloseTo(100 * days * (1 - discount / 100), 1)
})

test('an offer lacks only what its own house was to bring', () => {
  const row = (name: string, quantity: number, ...suppliers: object[]) => ({
    id: name,
    name,
    quantity,
    providerAssignments: suppliers.map((supplier, index) => ({ id: `${name} ${index}`, ...supplier })),
  })
  const house = (id: string, quantity?: number) => ({ type: 'rental', rentalHouseIds: [id], quantity })
  const items = [
    row('Panel', 1, house('lights')),
    row('Crane', 1, house('lights')),
    row('Monitor', 3, { type: 'owned_user', quantity: 1 }, house('optics', 2)),
    row('Primes', 1, house('optics')),
    row('Zoom', 1, house('optics')),
    row('Slate', 1, { type: 'crewmember', crewMemberId: 'm' }),
    row('Cart', 1),
  ]
  const project = { categories: [{ id: 'c', name: 'Gear', items }], temporaryGear: [] } as unknown as Project
  // Two of the three lines belong to one house, which makes it the sender. Its zoom is missing,
  // and so is the cart, which has no supplier yet; the crane of the other house and the slate of a
  // crew member aren't. The monitors match with 2, since one of the 3 is owned.
  const report = compareWithGearList(project, readQuoteText('2x Monitor\n1x Primes\n1x Panel'))
  expect(report.unmatchedProjectItems.map(({ name }) => name)).toEqual(['Zoom', 'Cart'])
  expect(report.summary).toMatchObject({
    quantityMatches: 3,
    unmatchedQuoteItems: 0,
    unmatchedProjectItems: 2,
  })
})

test('each rental house has its own prices, also where two supply things of one name', () => {
  const row = (name: string, house: string, customRate?: number) => ({
    id: `${name} ${house}`,
    name,
    quantity: 1,
    status: 'included',
    providerAssignments: [{ id: `${name} ${house}`, type: 'rental', rentalHouseIds: [house], customRate }],
  })
  const items = [
    row('Tripod', 'optics'),
    row('Prime set', 'optics'),
    row('Tripod', 'lights'),
    row('Panel', 'lights'),
    row('Crane', 'grip', 70),
  ]
  let project = { categories: [{ id: 'c', name: 'Gear', items }], temporaryGear: [] } as unknown as Project
  const take = (text: string) => {
    // Each call builds on the project that the last one left, so the order of the expectations
    // below matters. Empty text passes undefined, which withdraws the kept offer.
    project = withOffer(project, text ? readQuoteText(text) : undefined)
    return ratesOf(project)
  }
  expect(take('1x Tripod 12,00 €/Tag\n1x Panel 90,00 €/Tag')).toEqual([undefined, undefined, 12, 90, 70])
  expect(take('1x Tripod 20,00 €/Tag\n1x Prime set 300,00 €/Tag')).toEqual([20, 300, 12, 90, 70])
  // The house is found, but the crane's 70 has no agreed rate and counts as typed, so the offered
  // 65 doesn't replace it.
  expect(take('1x Crane 65,00 €/Tag'), 'typed before').toEqual([20, 300, 12, 90, 70])
  expect(take('1x Panel 80,00 €/Tag\n1x Tripod 10,00 €/Tag')).toEqual([20, 300, 10, 80, 70])
  // Withdrawing clears the prices of the house that wrote the kept offer, here the last one read.
  // Those of the other house stay, although their offer is no longer kept.
  expect(take('')).toEqual([20, 300, undefined, undefined, 70])
})

test('an offer prices the gear of the house that wrote it, however much it names of others', () => {
  const row = (name: string, house: string, label: string) => ({
    id: name,
    name,
    quantity: 1,
    providerAssignments: [{ id: name, type: 'rental', rentalHouseIds: [house], _sourceLabel: label }],
  })
  const items = [
    row('Camera', 'light', 'Lichtblick Verleih'),
    row('Monitor', 'light', 'Lichtblick Verleih'),
    row('Primes', 'optics', 'Optik Nord'),
  ]
  let project = { categories: [{ id: 'c', name: 'Gear', items }], temporaryGear: [] } as unknown as Project
  const take = (sender: string) => {
    // The length of the sender's name serves as the rate, so each expected number shows which
    // offer a price came from: 23, 13 or 12.
    const rate = sender.length
    const text = `${sender}\n1x Camera ${rate},00 €/Tag\n1x Monitor ${rate},00 €/Tag\n1x Primes ${rate},00 €/Tag`
    project = withOffer(project, readQuoteText(text), [{ id: 'other', name: 'Kranich' }])
    return ratesOf(project)
  }
  expect(take('Lichtblick Verleih GmbH')).toEqual([23, 23, undefined])
  // The offer names two things of the other house and only one of its own. The sender's name
  // outweighs that count, and the other house keeps its 23.
  expect(take('Optik Nord KG')).toEqual([23, 23, 13])
  expect(take('Kranich GmbH'), 'supplies nothing').toEqual([23, 23, 13])
  const chosen = [row('Camera', 'theirs', '')]
  project = {
    categories: [{ id: 'c', name: 'Gear', items: chosen }],
    temporaryGear: [],
    embeddedContacts: [{ id: 'theirs', name: 'Kranich' }],
  } as unknown as Project
  // This house isn't in the list that is passed in, and its row has an empty label. Its name can
  // only come from the contacts embedded in the project.
  expect(take('Kranich GmbH'), 'chosen by a colleague').toEqual([12])
})

test('takes the sums of a table for none of its gear, and reads “12.–14.1.2027” as a period', () => {
  const table =
    'Artikel;Menge;Tage;Preis;Gesamt\nPanel;2;3;90,00;540,00\n;Netto;;;540,00\n;zzgl. 19 % MwSt;;;102,60\n'
  // The rows of sums start with an empty cell, so their label stands one column further on than
  // the names of gear. The start of the period gives only a day and takes month and year from the
  // end.
  expect(readQuoteText(`Miete 12.–14.1.2027\n${table};Gesamtbetrag;;;642,60`)).toMatchObject({
    items: [item('Panel', 2, 90, 540)],
    subtotal: 540,
    total: 642.6,
    rentalStartDate: '2027-01-12',
    rentalEndDate: '2027-01-14',
  })
})
