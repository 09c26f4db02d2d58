import type { BankTransaction } from '@/data/records/bankTransactions'
import { dayAndAmount } from './compareLines'
import type { StatementLine } from './statementLine'

type Line = Pick<StatementLine, 'bookingDate' | 'amount'>

/** How many of these payments an account has, when that is no chance: at least half of those from its own days. */
function countShared(lines: readonly Line[], own: readonly Line[]): number {
  const known = new Set(own.map(dayAndAmount))
  const days = own.map(({ bookingDate }) => bookingDate).sort()
  const first = days[0] ?? ''
  const last = days.at(-1) ?? ''
  const ofItsDays = lines.filter(({ bookingDate }) => bookingDate >= first && bookingDate <= last)
  const shared = ofItsDays.filter((line) => known.has(dayAndAmount(line))).length
  return shared >= Math.min(2, lines.length) && shared * 2 >= ofItsDays.length ? shared : 0
}

/** Which account a statement belongs to, by payments that came before it in another file. */
export function findAccountOf(
  lines: readonly Line[],
  accountIds: readonly string[],
  existing: readonly Pick<BankTransaction, 'accountId' | 'bookingDate' | 'amount'>[],
): string | undefined {
  const ownOf = (id: string) => existing.filter(({ accountId }) => accountId === id)
  const counts = accountIds.map((id) => ({ id, shared: countShared(lines, ownOf(id)) }))
  const [best] = counts.toSorted((one, other) => other.shared - one.shared)
  return best?.shared ? best.id : undefined
}
