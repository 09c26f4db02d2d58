/*
 * Checks that the chart of accounts has no number twice and holds the accounts that categories,
 * sales and taxes book on. It also pins down interest income, where the chart and the rule by
 * number differ.
 */
import { accountDefaultsForNumber } from '@common/accounting/positions'
import { expect, it } from 'vitest'
import { accountOf, SEED_CATEGORY_DEFINITIONS } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { accounts, inputVatAccountOf, outputVatAccountOf, revenueAccountOf } from './accounts'
import { skr04 } from './skr04'

it('has each account once, and all on which something is booked', () => {
  const numbers = skr04.map(({ number }) => number)
  expect(new Set(numbers).size).toBe(numbers.length)
  const sales = (['standard', 'reverse_charge', 'outside_eu', 'kleinunternehmer'] as const).flatMap(
    (treatment) =>
      [19, 7, 0].flatMap((rate) => [
        revenueAccountOf({ rate, treatment }),
        revenueAccountOf({ rate, treatment, supply: 'goods' }),
      ]),
  )
  // 16 stands for the rates without an account of their own, which leads to "1400" and "3800".
  const used = [
    ...SEED_CATEGORY_DEFINITIONS.map((seed) => accountOf(seed as ExpenseCategory)),
    ...Object.values(accounts),
    ...sales,
    ...[19, 7, 16].flatMap((rate) => [inputVatAccountOf(rate), outputVatAccountOf(rate)]),
  ]
  // Comparing the leftovers with an empty list makes a failure name the missing numbers.
  expect(used.filter((number) => !numbers.includes(number))).toEqual([])
})

it('knows interest earned as income, though its class says otherwise', () => {
  expect(skr04.find(({ number }) => number === '7100')).toMatchObject({
    type: 'ertrag',
    normalBalance: 'haben',
  })
  // This helper gets only the number, here with a blank before it, and answers with an expense.
  expect(accountDefaultsForNumber(' 7100')).toEqual({
    type: 'aufwand',
    position: 'guv.sonstigeAufwendungen',
    normalBalance: 'soll',
  })
})
