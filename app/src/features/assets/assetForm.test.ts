/*
 * Checks costOf with one receipt of 119 € that holds 19 € of VAT: 100 where the VAT comes back,
 * 119 where it doesn't.
 */
import { expect, it } from 'vitest'
import { costOf } from './assetForm'

it.each([
  [{}, 19, 100],
  [{}, 20, 119],
  [{ country: 'AT' }, 20, 100],
  [{ country: 'AT', isSmallBusiness: true }, 20, 119],
])(
  'takes off the VAT that the tax office gives a business %j back of a receipt at %s %%',
  (status, taxRate, cost) => {
    const receipt = { id: 'r', occurredAt: '2026-03-02', amountEur: 119, taxAmountEur: 19, taxRate }
    expect(costOf(receipt, status)).toBe(cost)
  },
)
