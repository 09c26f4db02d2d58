import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'

export interface CashLedgerRow extends CashBookEntry {
  /** What was in the till after it. */
  runningBalance: number
}

type Till = Pick<CashRegister, 'id' | 'openingBalance'>

/** Sorts by day. Within one, money comes in before it goes out: what was sold in the morning pays for lunch. */
function compareEntries(one: CashBookEntry, other: CashBookEntry): number {
  if (one.entryDate !== other.entryDate) return one.entryDate < other.entryDate ? -1 : 1
  if (one.direction !== other.direction) return one.direction === 'in' ? -1 : 1
  return one.belegNr - other.belegNr || (one.id < other.id ? -1 : 1)
}

const centsOf = (amount: number) => Math.round(amount * 100)

/** What an entry does to the till, in cents. */
const movedCents = ({ direction, amountGross }: CashBookEntry) =>
  direction === 'in' ? centsOf(amountGross) : -centsOf(amountGross)

/** The book of one till, from its first day on. */
export function cashLedger(register: Till, entries: readonly CashBookEntry[]): CashLedgerRow[] {
  let balance = centsOf(register.openingBalance)
  return entries
    .filter(({ registerId }) => registerId === register.id)
    .sort(compareEntries)
    .map((entry) => {
      balance += movedCents(entry)
      return { ...entry, runningBalance: balance / 100 }
    })
}

/** What is in the till, at the end of a day or now. */
export function cashBalance(register: Till, entries: readonly CashBookEntry[], day?: string): number {
  let balance = centsOf(register.openingBalance)
  for (const entry of entries) {
    if (entry.registerId === register.id && (!day || entry.entryDate <= day)) balance += movedCents(entry)
  }
  return balance / 100
}

/** The first entry after which there was less than nothing in the till. */
export const findOverdraw = (ledger: readonly CashLedgerRow[]): CashLedgerRow | undefined =>
  ledger.find(({ runningBalance }) => runningBalance < 0)

/** The lowest number that a till has not given yet: numbers have no gaps. */
export function nextBelegNr(entries: readonly CashBookEntry[], registerId: string): number {
  const given = new Set<number>()
  for (const entry of entries) {
    if (entry.registerId === registerId) given.add(entry.belegNr)
  }
  let next = 1
  while (given.has(next)) next++
  return next
}
