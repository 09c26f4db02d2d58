import { dayNumber, toDay } from '@common/wallTime'
import { dayOf } from '@/data/accounting'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { stableId } from '@/shared/utils/stableId'
import { isCashEntryLocked } from './isCashEntryLocked'

/** After so many days nobody may change an entry any more, whether somebody has locked it or not. */
const openDays = 60

const booked = [
  'belegNr',
  'registerId',
  'entryDate',
  'direction',
  'type',
  'description',
  'counterparty',
  'amountGross',
  'netAmount',
  'vatAmount',
  'vatRate',
  'categoryId',
  'sourceType',
  'sourceId',
] as const

export function lockCashEntry(entry: CashBookEntry, at: string, byUid: string): CashBookEntry {
  if (isCashEntryLocked(entry)) return entry
  const event = { id: stableId(`locked ${entry.id}`), at, byUid, action: 'locked' }
  return {
    ...entry,
    immutableSince: at,
    festgeschrieben: true,
    updatedAt: at,
    lockedSnapshot: Object.fromEntries(booked.map((field) => [field, Reflect.get(entry, field)])),
    statusEvents: [...(entry.statusEvents ?? []), event],
  }
}

/** Counted from its day, or from when it was written down if that was later: all devices write the same time. */
function lockTimeOf({ entryDate, createdAt }: CashBookEntry): string {
  const recorded = dayOf(createdAt)
  const day = dayNumber(recorded > entryDate ? recorded : entryDate)
  return Number.isNaN(day) ? '' : `${toDay(day + openDays)}T00:00:00.000Z`
}

export function lockOldEntries(
  entries: readonly CashBookEntry[],
  { now, currentUid }: { now: string; currentUid: string },
): readonly CashBookEntry[] {
  let isAny = false
  const locked = entries.map((entry) => {
    if (isCashEntryLocked(entry)) return entry
    const at = lockTimeOf(entry)
    if (!at || at > now) return entry
    isAny = true
    return lockCashEntry(entry, at, currentUid)
  })
  return isAny ? locked : entries
}
