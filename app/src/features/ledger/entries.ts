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
