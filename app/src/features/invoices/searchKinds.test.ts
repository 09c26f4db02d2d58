/*
 * Checks that a total is found with either style of separators and is shown in one form.
 */
import { expect, it } from 'vitest'
import { searchKinds } from './searchKinds'

it.each(['1.166,20', '1,166.20', '1166.20', '1166,20'])(
  'finds an invoice by its total as people write it: %s',
  (total) => {
    // An empty list of kinds fails the test here, through the default.
    const [{ match } = expect.fail()] = searchKinds
    expect(match({ total: 1166.2, currency: 'CHF' }, [total])).toMatchObject([{ shown: '1,166.20 CHF' }])
  },
)
