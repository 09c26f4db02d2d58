import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { shareUnder } from './asWritten'
import { dayAndAmount } from './compareLines'
import { bankPresets } from './presets'
import type { StatementLine } from './statementLine'

type Line = Pick<StatementLine, 'bookingDate' | 'amount'>

/**
 * Which account a statement belongs to, by payments that came before it in another file. That is no chance where the
 * account has at least half of those from its own days.
 */
export function* findAccountOf(
  lines: readonly Line[],
  accountIds: readonly string[],
  existing: readonly Pick<BankTransaction, 'accountId' | 'bookingDate' | 'amount'>[],
): Generator<void, string | undefined> {
  const days = new Set(lines.map(({ bookingDate }) => bookingDate))
  const accounts = accountIds.map((id) => ({ id, first: '', last: '', known: new Set<string>() }))
  const byId = new Map(accounts.map((account) => [account.id, account]))
  // An account may have tens of thousands, and a statement a month.
  for (const line of existing) {
    const account = byId.get(line.accountId)
    if (!account) continue
    const { bookingDate } = line
    if (!account.first || bookingDate < account.first) account.first = bookingDate
    if (bookingDate > account.last) account.last = bookingDate
    if (days.has(bookingDate)) account.known.add(dayAndAmount(line))
    yield
  }
  let found: string | undefined
  let most = 0
  for (const { id, first, last, known } of accounts) {
    const ofItsDays = lines.filter(({ bookingDate }) => bookingDate >= first && bookingDate <= last)
    const shared = ofItsDays.filter((line) => known.has(dayAndAmount(line))).length
    const isChance = shared < Math.min(2, lines.length) || shared * 2 < ofItsDays.length
    if (shared > most && !isChance) {
      found = id
      most = shared
    }
    yield
  }
  return found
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
