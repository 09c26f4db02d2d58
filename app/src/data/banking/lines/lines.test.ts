import { expect, it } from 'vitest'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { createSorter } from '../list/createSorter'
import {
  bankDateRangePreset,
  bankTransactionComparator,
  filterBankTransactions,
  runningBalances,
} from '../list/filterLines'
import { searchBankTransactions } from '../list/searchBankTransactions'
import { backfillDedupHashes, canonicalDedup } from './dedupHash'
import { hashString53 } from './hashString53'
import { isIbanShape, isValidIban } from './iban'
import { createBankAccount, deleteBankTransaction, updateBankTransaction } from './store'

const line = (id: string, fields: Partial<BankTransaction> = {}) =>
  ({
    ...{ id, accountId: 'a', bookingDate: '2026-04-02', amount: 5, currency: 'EUR', status: 'unmatched' },
    ...fields,
  }) as BankTransaction

it('knows a line again in another spelling, and never that of somebody else', async () => {
  const hash = (fields: object, seed = 'me') =>
    canonicalDedup(line('x', { purposeText: 'Größe M', ...fields }), seed)
  const same = await hash({})
  expect(same).toMatch(/^k1:.{43}=$/)
  for (const fields of [{ currency: 'eur' }, { purposeText: 'GROESSE-M' }, { endToEndId: 'NOTPROVIDED' }])
    expect(await hash(fields)).toBe(same)
  expect(await hash({ purposeText: 'Größe L' })).not.toBe(same)
  expect(await hash({}, 'you')).not.toBe(same)
  expect(await hash({}, 'local')).toMatch(/^k0:/)
})

it('renews what was hashed before somebody signed in', async () => {
  const rows = [line('a', { dedupHash: await canonicalDedup(line('a'), 'local') })]
  const { rows: renewed, changed } = await backfillDedupHashes(rows, 'me', { now: 'now' })
  expect(changed).toMatchObject([
    { id: 'a', dedupHash: await canonicalDedup(line('a'), 'me'), updatedAt: 'now' },
  ])
  expect((await backfillDedupHashes(renewed, 'me')).rows).toBe(renewed)
})

it('checks an IBAN by its digits', () => {
  expect(isValidIban('de89 3704 0044 0532 0130 00')).toBe(true)
  expect(isValidIban('DE89370400440532013001')).toBe(false)
  expect(isIbanShape('DE8')).toBe(false)
  expect(hashString53('abc')).toBe('11f9f91ac18c8d')
})

it('changes accounts and lines only as they may change', () => {
  const { account } = createBankAccount(
    {},
    { userId: 'me', displayName: 'Giro', openingBalance: '5' as never },
  )
  expect(account).toMatchObject({
    currency: 'EUR',
    openingBalance: 0,
    syncSource: 'manual',
    status: 'active',
  })
  expect(() => createBankAccount({}, { userId: 'me' })).toThrow(
    expect.objectContaining({ code: 'BANK_ACCOUNT_DISPLAY_NAME_REQUIRED' }),
  )
  const state = { bankTransactions: [line('a', { status: 'suggested' }), line('b')] }
  expect(() => deleteBankTransaction(state, 'a')).toThrow(
    expect.objectContaining({ code: 'BANK_TX_DELETE_BLOCKED' }),
  )
  expect(deleteBankTransaction(state, 'b').bankTransactions.map(({ id }) => id)).toEqual(['a'])
  expect(() => updateBankTransaction(state, 'a', { amount: Number.NaN })).toThrow(
    expect.objectContaining({ code: 'BANK_TX_AMOUNT_INVALID' }),
  )
})

it.each([
  [{ status: ' unmatched , ,suggested' }, ['new', 'old']],
  [{ amountMin: 'abc' }, ['new', 'old', 'done']],
  [{ amountMin: '0' }, ['new', 'done']],
  [{ search: 'muller' }, ['old']],
  [{ quick: 'unmatchedOlderThan7d' }, ['old']],
  [{ quick: 'thisMonthIncome' }, ['new', 'done']],
  [{ fromDate: '2026-04-01', toDate: '2026-04-10' }, ['new', 'done']],
])('filters by %j', (filter, ids) => {
  const lines = [
    line('new'),
    line('old', { bookingDate: '2026-03-20', amount: -5, counterparty: 'Müller' }),
    line('done', { status: 'matched' }),
  ]
  const found = filterBankTransactions(lines, filter, new Date('2026-04-05T12:00'))
  expect(found.map(({ id }) => id)).toEqual(ids)
})

it('sorts, and adds up each account by itself', () => {
  const lines = [
    line('x', { bookingDate: '' }),
    line('y', { amount: -50 }),
    line('z', { amount: 10, accountId: 'b' }),
  ]
  const sorted = (field: 'bookingDate' | 'amount', dir: 'asc' | 'desc') =>
    lines
      .toSorted(bankTransactionComparator({ field, dir }))
      .map(({ id }) => id)
      .join('')
  expect([sorted('amount', 'asc'), sorted('bookingDate', 'asc'), sorted('bookingDate', 'desc')]).toEqual([
    ...['yxz', 'yzx', 'yzx'],
  ])
  const accounts = [{ id: 'a', openingBalance: 100 }] as unknown as Parameters<typeof runningBalances>[1]
  expect([...runningBalances(lines, accounts)]).toEqual([
    ['x', 105],
    ['y', 55],
    ['z', 10],
  ])
  expect(bankDateRangePreset('lastMonth', new Date(2026, 0, 15))).toEqual({
    ...{ fromDate: '2025-12-01', toDate: '2025-12-31' },
  })
})

it('lists the later of equally good bank transactions first', () => {
  const rows = [
    { id: 'b', counterparty: 'Verleih' },
    { id: 'c', counterparty: 'Verleih', bookingDate: '2026-01-02' },
    { id: 'a', counterparty: 'Verleih', bookingDate: '2026-01-02' },
    { id: '', counterparty: 'Verleih' },
    null,
  ]
  expect(searchBankTransactions(rows, ['verleih']).map(({ id }) => id)).toEqual(['a', 'c', 'b'])
  expect(searchBankTransactions(rows, [])).toEqual([])
})

it('keeps a long list in order while some of its rows change', () => {
  const sort = createSorter<{ day: number }>((one, other) => one.day - other.day)
  const rows = Array.from({ length: 3000 }, (_, place) => ({ day: (place * 7) % 3000 }))
  const days = (list: readonly { day: number }[]) => sort(list).map(({ day }) => day)
  expect(days(rows)).toEqual(rows.map((_, place) => place))
  const edited = [{ day: -1 }, ...rows.slice(2), { day: 9999 }, { day: 5.5 }]
  expect(days(edited)).toEqual(edited.map(({ day }) => day).sort((one, other) => one - other))
})
