import { roundMoney } from '@common/money'
import type { JournalEntry } from '@/data/records/journalEntries'
import { accounts } from '../../chart/accounts'
import { createJournalEntry } from '../journal/journalEntry'
import { leg } from '../postings/legs'
import type { YearOfBooks } from '../postings/projectPostings'
import { type ChartEntry, computeAccountBalances } from '../statements/balances'

interface OpeningLine {
  accountNumber: string
  name: string
  /** The amount, above 0 for what the company has, below 0 for what it owes. */
  amount: number
}

interface OpeningContext {
  companyId: string
  fiscalYear: Pick<YearOfBooks, 'id' | 'start'>
  nowIso?: string | undefined
}

/** An account begins a year with its balance, against account 9000, which all of them together leave at nothing. */
export const openingEntry = (
  { accountNumber, name, amount }: OpeningLine,
  { companyId, fiscalYear, nowIso }: OpeningContext,
  title = 'Eröffnungsbilanz',
): JournalEntry =>
  createJournalEntry(
    {
      // Two devices that open the same year make the same entry for each account.
      id: `opening:${fiscalYear.id}:${accountNumber}`,
      companyId,
      fiscalYearId: fiscalYear.id,
      date: fiscalYear.start,
      source: { type: 'opening', refId: `eb:${accountNumber}` },
      description: `${title} ${name || accountNumber}`,
      legs:
        amount > 0
          ? [...leg(accountNumber, 'soll', amount), ...leg(accounts.openingBalances, 'haben', amount)]
          : [
              ...leg(accounts.openingBalances, 'soll', 0 - amount),
              ...leg(accountNumber, 'haben', 0 - amount),
            ],
    },
    nowIso,
  )

/**
 * What the first entries leave open on account 9000 is own capital as well: two devices have begun the books at once, or
 * somebody has added a loan from the list of a former adviser.
 */
export function openCapital(journal: readonly JournalEntry[], context: OpeningContext): JournalEntry[] {
  const open = journal
    .flatMap(({ legs }) => legs)
    .filter(({ accountNumber }) => accountNumber === accounts.openingBalances)
    .reduce((sum, { side, amount }) => (side === 'soll' ? sum + amount : sum - amount), 0)
  const amount = roundMoney(open)
  if (!amount) return []
  const entry = openingEntry(
    { accountNumber: accounts.retainedEarnings, name: 'Eigenkapital', amount },
    context,
  )
  // The account has an entry of its own, and somebody may have reversed this one before.
  const id = `${entry.id}:rest`
  const before = journal.filter((other) => other.id.startsWith(id)).length
  return [{ ...entry, id: `${id}${before || ''}` }]
}

/** The entry with which the next year begins: all balances, and the result of this one. */
export function carryForward(
  journal: readonly JournalEntry[],
  chart: readonly ChartEntry[],
  next: OpeningContext,
): JournalEntry[] {
  const balances = new Map<string, OpeningLine>()
  const nameOf = (number: string) => chart.find((account) => account.number === number)?.name ?? number
  let result = 0
  for (const { type, number, name, rawBalance } of computeAccountBalances(journal, chart)) {
    if (type === 'ertrag' || type === 'aufwand') result += rawBalance
    else if (type !== 'eb') balances.set(number, { accountNumber: number, name, amount: rawBalance })
  }
  const number = accounts.retainedEarnings
  balances.set(number, {
    accountNumber: number,
    name: nameOf(number),
    amount: roundMoney((balances.get(number)?.amount ?? 0) + result),
  })
  return [...balances.values()]
    .filter(({ amount }) => amount !== 0)
    .map((line) => openingEntry(line, next, 'Saldenvortrag'))
}
