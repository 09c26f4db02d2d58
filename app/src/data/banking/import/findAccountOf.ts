import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { shareUnder } from './asWritten'
import { dayAndAmount } from './compareLines'
import { bankPresets } from './presets'
import type { StatementLine } from './statementLine'

type Line = Pick<StatementLine, 'bookingDate' | 'amount'>

/** How many of these payments an account has, when that is no chance: at least half of those from its own days. */
function countShared(lines: readonly Line[], own: readonly Line[]): number {
  let first = own[0]?.bookingDate ?? ''
  let last = first
  for (const { bookingDate } of own) {
    if (bookingDate < first) first = bookingDate
    if (bookingDate > last) last = bookingDate
  }
  const ofItsDays = lines.filter(({ bookingDate }) => bookingDate >= first && bookingDate <= last)
  // An account may have tens of thousands, and a statement a month.
  const days = new Set(ofItsDays.map(({ bookingDate }) => bookingDate))
  const known = new Set(own.flatMap((line) => (days.has(line.bookingDate) ? dayAndAmount(line) : [])))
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

export interface TableForm {
  bank: string | null
  /** Their names, one in each line. */
  columns: string
}

/** A text with several lines may look like another column, and cards have most columns of their bank's accounts. */
const nearlyAll = 0.85
const bankNames = new Set(bankPresets.map(({ name }) => name))

/**
 * Which account a table belongs to that names none: the one to which such a table came before, or that is called like the
 * bank; else the first that isn't known to be at another one.
 */
export function findAccountOfTable(
  { bank, columns }: TableForm,
  accounts: readonly Pick<BankAccount, 'id' | 'displayName'>[],
  existing: readonly Pick<BankTransaction, 'accountId' | 'source' | 'bookingDate' | 'sourceText'>[],
): string | undefined {
  const latest = new Map<string, (typeof existing)[number]>()
  for (const line of existing) {
    const isTable = line.source === 'csv' && line.sourceText
    if (isTable && line.bookingDate >= (latest.get(line.accountId)?.bookingDate ?? ''))
      latest.set(line.accountId, line)
  }
  const names = new Set(columns.split('\n'))
  const hadSuch = ({ id }: { id: string }) => {
    const text = latest.get(id)?.sourceText
    return text ? shareUnder(text, names) > nearlyAll : undefined
  }
  const isCalledSo = ({ displayName }: { displayName: string }) => displayName === bank
  const same = accounts.filter((account) => hadSuch(account))
  const unknown = accounts.filter((account) => hadSuch(account) === undefined)
  const found =
    same.find(isCalledSo) ??
    same[0] ??
    unknown.find(isCalledSo) ??
    unknown.find(({ displayName }) => !bankNames.has(displayName))
  return found?.id
}
