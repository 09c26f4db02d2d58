import { roundMoney } from '@common/money'
import { accounts } from '../../chart/accounts'
import type { BilanzModel } from '../model'
import { computeAccountBalances } from '../statements/balances'
import { buildGuV } from '../statements/statements'

/** From this share capital on a UG may become a GmbH, and keeps all of its profit. */
const capitalOfGmbh = 25_000

/**
 * What a UG still has to put aside of a year: a quarter of its surplus, less a loss of earlier years. What somebody has put
 * aside already counts.
 */
export function openReserveOf({ journal, chart }: Pick<BilanzModel, 'journal' | 'chart'>): number {
  const balances = computeAccountBalances(journal, chart)
  const owed = (numbers: readonly string[]) =>
    balances.reduce((sum, { number, rawBalance }) => (numbers.includes(number) ? sum - rawBalance : sum), 0)
  if (owed([accounts.capital]) >= capitalOfGmbh) return 0
  const carried = journal
    .filter(({ source }) => source.type === 'opening')
    .flatMap(({ legs }) => legs)
    .filter(({ accountNumber }) => retained.includes(accountNumber))
    .reduce((sum, { side, amount }) => (side === 'haben' ? sum + amount : sum - amount), 0)
  const putAside = journal
    .filter(({ source }) => source.type !== 'opening')
    .flatMap(({ legs }) => legs)
    .filter(({ accountNumber }) => accountNumber === accounts.legalReserve)
    .reduce((sum, { side, amount }) => (side === 'haben' ? sum + amount : sum - amount), 0)
  const surplus = buildGuV(journal, chart).jahresueberschuss + Math.min(0, carried)
  return Math.max(0, roundMoney(surplus / 4 - putAside))
}

const retained: readonly string[] = [accounts.retainedEarnings, accounts.lossCarriedForward]
