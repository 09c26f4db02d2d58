/*
 * Sums the legs of journal entries per account and turns each sum into a row with its balance,
 * sorted by account number. The exported function answers from a cache where it can, else
 * readBalances first totals Soll and Haben, then takes name, type and position from the chart, or
 * from the defaults of the number.
 */
import { accountDefaultsForNumber } from '@common/accounting/positions'
import { roundMoney } from '@common/money'
import type { LedgerAccount, LedgerAccountType, LedgerSide } from '@/data/records/chartOfAccounts'
import type { JournalEntry } from '@/data/records/journalEntries'
import { compareTexts } from '@/shared/utils/compareTexts'

export type ChartEntry = Pick<LedgerAccount, 'number'> &
  Partial<Pick<LedgerAccount, 'name' | 'type' | 'position' | 'normalBalance'>>

export interface AccountBalance {
  number: string
  name: string
  type: LedgerAccountType
  position: string
  normalBalance: LedgerSide
  soll: number
  haben: number
  /** Soll less Haben. */
  rawBalance: number
  /** The balance on the side on which the account grows. */
  saldo: number
}

/**
 * Keyed by the identity of the entries array, with the rows for its latest chart only. Neither
 * array may be changed in place, or old rows come back. Callers share the rows and must not alter
 * them.
 */
const known = new WeakMap<readonly JournalEntry[], { of: readonly ChartEntry[]; rows: AccountBalance[] }>()

/** One row for each account on which something was booked, by number. All statements are made of these. */
export function computeAccountBalances(
  entries: readonly JournalEntry[],
  chart: readonly ChartEntry[] = [],
): AccountBalance[] {
  const last = known.get(entries)
  if (last?.of === chart) return last.rows
  const rows = readBalances(entries, chart)
  known.set(entries, { of: chart, rows })
  return rows
}

function readBalances(entries: readonly JournalEntry[], chart: readonly ChartEntry[]): AccountBalance[] {
  const sums = new Map<string, { soll: number; haben: number }>()
  for (const { legs = [] } of entries) {
    for (const { accountNumber, side, amount } of legs) {
      // A leg without an account or with an unknown side is left out.
      if (!accountNumber || (side !== 'soll' && side !== 'haben')) continue
      const number = String(accountNumber)
      const sum = sums.get(number) ?? { soll: 0, haben: 0 }
      sum[side] += Number(amount) || 0
      sums.set(number, sum)
    }
  }
  const accounts = new Map(chart.map((account) => [account.number, account]))
  return [...sums]
    .map(([number, sum]): AccountBalance => {
      const account = accounts.get(number)
      const defaults = accountDefaultsForNumber(number)
      const soll = roundMoney(sum.soll)
      const haben = roundMoney(sum.haben)
      // Soll 100 and Haben 119 give -19; an account that grows in Haben then shows a saldo of 19.
      const rawBalance = roundMoney(soll - haben)
      const normalBalance = account?.normalBalance ?? defaults.normalBalance
      return {
        number,
        name: account?.name ?? number,
        type: account?.type ?? defaults.type,
        position: account?.position ?? defaults.position,
        normalBalance,
        soll,
        haben,
        rawBalance,
        saldo: normalBalance === 'haben' ? roundMoney(0 - rawBalance) : rawBalance,
      }
    })
    .sort((one, other) => compareTexts(one.number, other.number))
}
