/*
 * Flattens the shared entries, grouped by statement position, into one list of accounts sorted by
 * number. Type and usual side come from the position.
 */
import { positions, type StatementPosition } from '@common/accounting/positions'
import { type ChartEntry, skr04Entries } from '@common/accounting/skr04Entries'
import type { LedgerAccount } from '@/data/records/chartOfAccounts'

export type ChartAccount = Pick<LedgerAccount, 'number' | 'name' | 'type' | 'normalBalance' | 'taxRate'> & {
  position: StatementPosition
}

/** The SKR04 as each company begins with it, by number. */
export const skr04: readonly ChartAccount[] = Object.entries<readonly ChartEntry[]>(
  skr04Entries satisfies Partial<Record<StatementPosition, unknown>>,
)
  .flatMap(([key, accounts]) => {
    const position = key as StatementPosition
    const [type, side] = positions[position]
    // An entry's own fourth value goes before the side of its position. Numbers stay text, which
    // keeps the leading zero of "0650".
    return accounts.map(([number, name, taxRate = null, normalBalance = side]) => ({
      number,
      name,
      type,
      normalBalance,
      position,
      taxRate,
    }))
  })
  .sort((one, other) => (one.number < other.number ? -1 : 1))
