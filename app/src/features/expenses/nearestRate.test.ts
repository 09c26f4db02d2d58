/*
 * Checks which receipt lends its exchange rate to another.
 */
import { expect, it } from 'vitest'
import { nearestRate } from './nearestRate'

const receipt = (occurredAt: string, fxRate?: number, currencyOriginal = 'NOK') => ({
  id: `${occurredAt} ${fxRate}`,
  occurredAt,
  currencyOriginal,
  fxRate,
})

it('knows the rate of a receipt of about the same day', () => {
  const all = [
    receipt('2027-03-01', 0.086),
    receipt('2027-03-09', 0.0875),
    receipt('2027-03-10', 0.0925, 'MAD'),
    receipt('2027-03-10', 1),
    { ...receipt('2027-03-10', 0.8), deleted: true },
  ]
  const rateOn = (day: string) => nearestRate(all, receipt(day))?.fxRate
  // On 10 March the other currency, the rate of 1 and the deleted receipt are all passed over,
  // which leaves 9 March with 0.0875. 1 June is 84 days from that one, beyond the limit of 31.
  expect(['2027-03-10', '2027-03-02', '2027-06-01'].map(rateOn)).toEqual([0.0875, 0.086, undefined])
})
