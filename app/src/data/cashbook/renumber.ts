import { groupBy } from '@common/groupBy'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { isCashEntryLocked } from './isCashEntryLocked'

const byRecording = (one: CashBookEntry, other: CashBookEntry) => {
  if (one.createdAt === other.createdAt) return one.id < other.id ? -1 : 1
  return one.createdAt < other.createdAt ? -1 : 1
}

/**
 * Two devices that write into one till without a network give the same numbers. The earlier entry keeps its own, the
 * other takes the next free one, wherever this is found out. Locked ones never change.
 */
export function renumberDoubled(entries: readonly CashBookEntry[]): readonly CashBookEntry[] {
  const moved = new Map<string, number>()
  for (const till of groupBy(entries, ({ registerId }) => registerId).values()) {
    const given = new Set(till.map(({ belegNr }) => belegNr))
    if (given.size === till.length) continue
    const taken = new Set(till.filter(isCashEntryLocked).map(({ belegNr }) => belegNr))
    const late: CashBookEntry[] = []
    for (const entry of till.filter((each) => !isCashEntryLocked(each)).sort(byRecording)) {
      if (taken.has(entry.belegNr)) late.push(entry)
      else taken.add(entry.belegNr)
    }
    let next = 1
    for (const { id } of late) {
      while (taken.has(next)) next++
      taken.add(next)
      moved.set(id, next)
    }
  }
  return moved.size
    ? entries.map((entry) => {
        const belegNr = moved.get(entry.id)
        return belegNr ? { ...entry, belegNr } : entry
      })
    : entries
}
