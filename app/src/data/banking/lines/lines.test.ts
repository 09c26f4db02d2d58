import { expect, it } from 'vitest'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { createRandom } from '../../../../test/createRandom'
import { createListView } from '../list/createListView'
import {
  bankDateRangePreset,
  bankTransactionComparator,
  filterBankTransactions,
  runningBalances,
  summarizeLines,
} from '../list/filterLines'
import { searchBankTransactions } from '../list/searchBankTransactions'
import { backfillDedupHashes, canonicalDedup } from './dedupHash'
import { hashString53 } from './hashString53'
import { isIbanShape, isValidIban } from './iban'
import { createBankAccount, deleteBankTransaction } from './store'

const line = (id: string, fields: Partial<BankTransaction> = {}) =>
  ({
    id,
    accountId: 'a',
    bookingDate: '2026-04-02',
    amount: 5,
    currency: 'EUR',
    status: 'unmatched',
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
  // As an older version took them from a statement.
  const { changed: euros } = await backfillDedupHashes([line('a', { currency: '€' })], 'local')
  expect(euros).toMatchObject([{ currency: 'EUR', dedupHash: await canonicalDedup(line('a'), 'local') }])
})

it('mends the year of payments that an older version took from a connected bank', async () => {
  const early = line('a', { source: 'sync', bookingDate: '2026-01-02', valueDate: '2026-12-31' })
  const others = [
    line('b', { source: 'sync', bookingDate: '2026-01-02', valueDate: '2026-01-05' }),
    line('c', { source: 'csv', bookingDate: '2026-01-02', valueDate: '2026-12-31' }),
  ]
  const { changed } = await backfillDedupHashes([early, ...others], 'local')
  const bookingDate = '2027-01-02'
  const dedupHash = await canonicalDedup({ ...early, bookingDate }, 'local')
  expect(changed).toMatchObject([{ id: 'a', bookingDate, dedupHash }])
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
    'yxz',
    'yzx',
    'yzx',
  ])
  const accounts = [{ id: 'a', openingBalance: 100 }] as unknown as Parameters<typeof runningBalances>[1]
  expect([...runningBalances(lines, accounts)]).toEqual([
    ['x', 105],
    ['y', 55],
    ['z', 10],
  ])
  expect(bankDateRangePreset('lastMonth', new Date(2026, 0, 15))).toEqual({
    fromDate: '2025-12-01',
    toDate: '2025-12-31',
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

it('says after each edit what it would say of a ledger that it sees for the first time', () => {
  const random = createRandom(7)
  const pick = <T>(values: readonly T[]) => values[random(values.length)] as T
  const day = '2026-04-20'
  const now = new Date(`${day}T12:00`)
  const change = (id: string) =>
    line(id, {
      accountId: pick(['a', 'b']),
      status: pick(['unmatched', 'suggested', 'matched', 'ignored']),
      bookingDate: pick(['', '2026-03-30', '2026-04-02', '2026-04-19']),
      amount: pick([0.1, 0.2, -7.35]),
    })
  const filter = { status: 'unmatched,suggested' }
  const compare = bankTransactionComparator({ field: 'amount', dir: 'asc' })
  const viewOf = createListView<BankTransaction>((rows) => filterBankTransactions(rows, filter, now), compare)
  let lines = Array.from({ length: 1000 }, (_, place) => change(`${place}`))
  for (let round = 0; round < 60; round++) {
    const edited = new Set(Array.from({ length: pick([0, 1, 2, 40, 400]) }, () => pick(lines)))
    lines = lines.flatMap((row) => (edited.has(row) ? pick([[], [change(row.id)], [change(row.id)]]) : [row]))
    for (let added = pick([0, 1, 3, 90]); added > 0; added--)
      lines.splice(random(lines.length), 0, change(`${round} ${added}`))
    expect(viewOf(lines)).toEqual(filterBankTransactions(lines, filter, now).sort(compare))
    const followed = summarizeLines(lines, day)
    summarizeLines([], day)
    expect(followed).toEqual(summarizeLines([...lines], day))
  }
})
