/*
 * Checks what a quote costs before and after the customer's choices, when those choices are
 * complete, and what discounts do to a single line. The tests share `lines`, which holds one or
 * more lines of each kind.
 */
import { expect, it } from 'vitest'
import { applySelections, computeQuoteTotals, isDecided, type QuoteLine, quoteLineNet } from './quotes'

const line = (id: string, unitPrice: number, more: Partial<QuoteLine> = {}): QuoteLine => ({
  id,
  unitPrice,
  kind: 'regular',
  quantity: 1,
  taxRate: 19,
  ...more,
})
/**
 * The camera comes to 3 × 100 less 10 % = 270. The last two lines carry 999 so that a total shows
 * at once if they are counted.
 */
const lines = [
  line('camera', 100, { quantity: 3, lineDiscount: { type: 'percent', value: 10 } }),
  line('small', 50, { kind: 'alternative', alternativeGroupId: 'light' }),
  line('large', 80, { kind: 'alternative', alternativeGroupId: 'light' }),
  line('drone', 200, { kind: 'optional', taxRate: 7 }),
  line('sum', 999, { kind: 'subtotal' }),
  line('thanks', 999, { kind: 'freetext' }),
]

it('counts what the customer chose, and only that', () => {
  const quote = { lineItems: lines, globalDiscount: { type: 'absolute', value: 70 } as const }
  // Without choices only the camera counts: 270 - 70 = 200.
  expect(computeQuoteTotals(quote)).toMatchObject({ subtotal: 200, taxAmount: 38, total: 238 })

  const chosen = applySelections(lines, { alternatives: { light: 'large' }, options: ['drone'] })
  expect(chosen.map(({ id }) => id)).toEqual(['camera', 'large', 'drone', 'thanks'])
  const totals = computeQuoteTotals(quote, { lineItems: chosen })
  // 270 + 80 + 200 = 550, less 70 is 480. The rates share the discount by their weight: 350 × 480
  // / 550 = 305.45 at 19 %.
  expect(totals).toEqual({
    subtotal: 480,
    taxAmount: 70.26,
    total: 550.26,
    perRate: [
      { rate: 19, net: 305.45, vat: 58.04 },
      { rate: 7, net: 174.55, vat: 12.22 },
    ],
  })
  // What was made from the chosen lines costs the same without any choices.
  expect(computeQuoteTotals({ ...quote, lineItems: chosen })).toEqual(totals)
})

// Empty `options` are an answer, missing ones are not.
it.each([
  [{}, false],
  [{ alternatives: { light: 'large' } }, false],
  [{ alternatives: { light: 'camera' }, options: [] }, false],
  [{ alternatives: {}, options: ['drone'] }, false],
  [{ alternatives: { light: 'small' }, options: [] }, true],
])('knows whether the customer has decided: %j', (selections, isDone) => {
  expect(isDecided(lines, selections)).toBe(isDone)
})

// Percentages stay within 0 to 100, but a fixed amount may exceed the price: 6 - 10 = -4.
it.each([
  [{ type: 'percent', value: 150 }, 0],
  [{ type: 'percent', value: -10 }, 6],
  [{ type: 'amount', value: 10 }, -4],
])('takes %j off a line of 6', (lineDiscount, net) => {
  expect(quoteLineNet(line('a', 2, { quantity: 3, lineDiscount }))).toBe(net)
  expect(quoteLineNet(line('a', 2, { quantity: '3' as never }))).toBe(0)
})
