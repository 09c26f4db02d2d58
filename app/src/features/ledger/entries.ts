import type { Invoice } from '@/data/records/invoices'
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'

export const amountOfEntry = ({ legs }: JournalEntry): number =>
  legs.reduce((sum, { side, amount }) => (side === 'soll' ? sum + amount : sum), 0)

const signed = ({ side, amount }: JournalLeg) => (side === 'soll' ? amount : -amount)

/** What an entry adds to an account, above 0 on the side on which that account grows. */
export const shareOf = (
  { legs }: JournalEntry,
  account: string,
  normalBalance: JournalLeg['side'],
): number => {
  const soll = legs.reduce((sum, leg) => (leg.accountNumber === account ? sum + signed(leg) : sum), 0)
  return normalBalance === 'soll' ? soll : 0 - soll
}

export const newestFirst = (entries: readonly JournalEntry[]): JournalEntry[] =>
  entries.toSorted((one, other) => {
    if (one.date < other.date) return 1
    if (one.date > other.date) return -1
    return 0
  })

/** The invoice that an entry books, or whose payment. */
export function invoiceIdOf({ source: { type, refId } }: JournalEntry): string | undefined {
  if (type === 'invoice') return refId ?? undefined
  // "invoice:<id>:<day>", as the postings name it.
  const [kind, id] = type === 'payment' ? (refId ?? '').split(':') : []
  return kind === 'invoice' ? id : undefined
}

/** Names the customer of an entry where its text doesn't, or answers "". The books have invoices by their numbers alone. */
export function findCustomers(invoices: readonly Invoice[] = []): (entry: JournalEntry) => string {
  const names = new Map(invoices.map(({ id, customerSnapshot }) => [id, customerSnapshot?.name ?? '']))
  return (entry) => {
    const name = names.get(invoiceIdOf(entry) ?? '') ?? ''
    return entry.description.includes(name) ? '' : name
  }
}
