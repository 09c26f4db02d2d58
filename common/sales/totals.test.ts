/*
 * Pins the money figures of documents with hand-worked numbers: first single lines, then whole
 * documents, then papers already issued, and last the split of a discount among lines. Each whole
 * document in the table is also computed with negated prices, which has to cancel its sums to the
 * cent.
 */
import { expect, it } from 'vitest'
import { allocateCentsLargestRemainder } from './allocateCents'
import { computeTotals, discountedNets, lineTotal, type PricedLine } from './totals'

const line = (unitPrice: number, taxRate = 19, more: Partial<PricedLine> = {}): PricedLine => ({
  quantity: 1,
  unitPrice,
  taxRate,
  ...more,
})
const less = (lineDiscountType: 'percent' | 'absolute', lineDiscountValue: number) => ({
  lineDiscountType,
  lineDiscountValue,
})

// A percentage is held between 0 and 100, so 150 takes everything and -10 nothing. A fixed
// discount moves the amount towards 0 and stops there, whatever its sign: -100 with -10 gives -90,
// -10 with -15 gives 0. A quantity held as text counts as 0.
it.each([
  [line(50, 19, { quantity: 2, ...less('percent', 150) }), 0],
  [line(50, 19, { quantity: 2, ...less('percent', -10) }), 100],
  [line(10, 19, less('absolute', 15)), 0],
  [line(-100, 19, less('absolute', -10)), -90],
  [line(-10, 19, less('absolute', -15)), 0],
  [line(5, 19, { quantity: '2' as never }), 0],
  [undefined, 0],
])('counts the line %j as %d', (given, net) => {
  expect(lineTotal(given)).toBeCloseTo(net, 9)
})

// Worked out by hand.
it.each([
  ['rounds each line before it adds up', { lineItems: [line(0.335), line(0.335)] }, [0.68, 0.13, 0.81]],
  [
    'taxes each rate by itself, less its share of a fixed discount',
    {
      lineItems: [line(100), line(50, 7), line(50, 0)],
      globalDiscount: { type: 'absolute' as const, value: 10 },
    },
    [190, 21.38, 211.38], // 95 at 19 %: 18.05, 47.50 at 7 %: 3.325 is 3.33, 47.50 free
  ],
  [
    'takes no more off than there is',
    { lineItems: [line(30), line(10, 7)], globalDiscount: { type: 'absolute' as const, value: 50 } },
    [0, 0, 0],
  ],
  [
    'takes a percentage off each rate',
    { lineItems: [line(99.99), line(10, 7)], globalDiscount: { type: 'percent' as const, value: 3 } },
    [106.69, 19.11, 125.8], // 96.99 and 9.70: 18.43 and 0.68
  ],
  [
    'takes a percentage off the work, not off what was paid before',
    {
      lineItems: [line(1000, 19, { quantity: 10 }), line(-3000, 19, { isDeduction: true })],
      globalDiscount: { type: 'percent' as const, value: 10 },
    },
    [6000, 1140, 7140],
  ],
  [
    'keeps the sum of an older final invoice',
    {
      lineItems: [line(1000, 19, { quantity: 10 }), line(-3000)],
      globalDiscount: { type: 'percent' as const, value: 10 },
    },
    [6300, 1197, 7497],
  ],
  [
    'takes a fixed discount off the work where most of it was paid before',
    {
      lineItems: [line(1000), line(-900, 19, { isDeduction: true })],
      globalDiscount: { type: 'absolute' as const, value: 200 },
    },
    [-100, -19, -119],
  ],
  ['charges no tax without it', { lineItems: [line(1000)], taxTreatment: 'reverse_charge' }, [1000, 0, 1000]],
  ['knows an empty document', {}, [0, 0, 0]],
])('%s', (_, document, [subtotal, taxAmount, total]) => {
  expect(computeTotals(document)).toMatchObject({ subtotal, taxAmount, total })
  const lineItems = (document as { lineItems?: PricedLine[] }).lineItems ?? []
  // Only the price changes sign; quantity, marks and the document's discount stay as they are.
  const negated = lineItems.map((one) => ({ ...one, unitPrice: -(one.unitPrice ?? 0) }))
  const reversal = computeTotals({ ...document, lineItems: negated })
  // Added up rather than compared with the negated figure, because toEqual tells -0 from 0, and an
  // empty sum may come back as either.
  expect([reversal.subtotal + (subtotal ?? 0), reversal.total + (total ?? 0)]).toEqual([0, 0])
})

it('keeps the sum of a final invoice that an earlier version has issued, and takes back the same', () => {
  const draft = {
    lineItems: [line(1000), line(-300, 19, { isDeduction: true })],
    globalDiscount: { type: 'percent' as const, value: 10 },
    subtotal: 630,
  }
  // With the discount taken off the deduction too, 1000 - 300 = 700 less 10 % is 630, the stored
  // sum. The marks are therefore set aside, and the deduction shrinks to -270.
  const issued = { ...draft, status: 'finalized' }
  expect(computeTotals(issued)).toMatchObject({ subtotal: 630, taxAmount: 119.7, total: 749.7 })
  expect(discountedNets(issued)).toEqual([900, -270])
  // A draft ignores its stored sum, and a stored 600 already fits the marks: 1000 - 100 - 300.
  for (const other of [draft, { ...issued, subtotal: 600 }])
    expect(computeTotals(other)).toMatchObject({ subtotal: 600, total: 714 })
})

it('shares a discount among lines so that they add up to the figures of their rates', () => {
  const document = {
    lineItems: [line(10), line(10), line(10), line(3.33, 7), line(0.01, 7)],
    globalDiscount: { type: 'absolute' as const, value: 1 },
  }
  const nets = discountedNets(document)
  // The rates hold 30.00 and 3.34, so the discount of 1.00 splits into 0.90 and 0.10, leaving
  // 29.10 and 3.24 for the lines to add up to.
  expect(nets).toEqual([9.7, 9.7, 9.7, 3.23, 0.01])
  expect(computeTotals(document).perRate.map(({ basis }) => basis)).toEqual([29.1, 3.24])
  const paid = line(-20, 19, { isDeduction: true })
  // A deduction neither bears a share nor shifts those of the others.
  expect(discountedNets({ ...document, lineItems: [...document.lineItems, paid] })).toEqual([...nets, -20])
  // Three times 3.33 is 9.99; the cent left over goes to the first of the equal values.
  const thirds = [1, 2, 3].map(() => ({ key: 'a', value: 10 / 3 }))
  expect(allocateCentsLargestRemainder([...thirds, { key: 'b', value: 0.005 }])).toEqual([
    3.34, 3.33, 3.33, 0.01,
  ])
})
