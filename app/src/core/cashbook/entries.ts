import { dayOf } from '@/data/accounting'
import { actingUid } from '@/data/auth'
import {
  type CashEntryInput,
  type CashSource,
  type Closing,
  cashDifferenceCorrectionEntry,
  closingOf,
  createCashEntry,
  isDayClosed,
  lockCashEntry,
  openDifference,
  rebookReflection,
  reverseCashEntry,
  updateCashEntry,
} from '@/data/cashbook'
import type { Changes } from '@/data/changes'
import { type CashBookEntry, cashBookEntries } from '@/data/records/cashBookEntries'
import { type CashCount, cashCounts } from '@/data/records/cashCounts'
import { type CashRegister, cashRegisters } from '@/data/records/cashRegisters'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { sharedId, stableId } from '@/shared/utils/stableId'
import { addRecord, getLoaded, getRecord, getRecords, inOneStep, updateRecord } from '../records'
import { lockedYearsOf } from './lockedYears'

/** The entries of one till. Pages that call anything here need `cashBookEntries`. */
export const entriesOf = (registerId: string): readonly CashBookEntry[] =>
  getLoaded(cashBookEntries).filter((entry) => entry.registerId === registerId)

/** Up to which day a till is closed; null where all days are open. */
export function closingOfTill(registerId: string): Closing | null {
  const register = getRecord(cashRegisters, registerId)
  return register ? closingOf(register, entriesOf(registerId), lockedYearsOf(register)) : null
}

const circumstances = (id = generateId()) => ({ now: nowIso(), id, currentUid: actingUid() })

/** Adds an entry. Where the book refuses it, this throws a `CashBookError`, like everything else here. */
export function addCashEntry(
  registerId: string,
  input: CashEntryInput,
  id?: string,
): CashBookEntry | undefined {
  const register = getRecord(cashRegisters, registerId)
  if (!register) return undefined
  const { entry } = createCashEntry(entriesOf(registerId), input, {
    ...circumstances(id),
    register,
    lockedYears: lockedYearsOf(register),
  })
  return addRecord(cashBookEntries, entry)
}

export function editCashEntry(id: string, patch: Partial<CashBookEntry>): void {
  const registerId = getRecord(cashBookEntries, id)?.registerId ?? ''
  const register = getRecord(cashRegisters, registerId)
  const { now, currentUid } = circumstances()
  const entries = updateCashEntry(entriesOf(registerId), id, patch, {
    now,
    currentUid,
    register,
    lockedYears: register && lockedYearsOf(register),
  })
  const edited = entries.find((entry) => entry.id === id)
  if (edited) updateRecord(cashBookEntries, id, (): CashBookEntry => edited)
}

/** Takes an entry back. With a source, what that says now is then written anew, in the same step. */
export function reverseEntry(id: string, reason: string, source?: CashSource): Changes {
  const reversed = getRecord(cashBookEntries, id)
  const register = getRecord(cashRegisters, reversed?.registerId ?? '')
  return inOneStep(() => {
    const before = entriesOf(reversed?.registerId ?? '')
    // What two devices take back apart from each other is taken back once.
    const given = { ...circumstances(stableId(`reversal of ${id}`)), reason: reason.trim() || null }
    // What a document says is true, whatever the till holds: the page names the day on which it lacks something.
    const { reversal } = reverseCashEntry(before, id, { ...given, register: source ? undefined : register })
    addRecord(cashBookEntries, reversal)
    const anew =
      source &&
      reversed &&
      rebookReflection(reversed, source, {
        entries: getLoaded(cashBookEntries),
        registers: getRecords(cashRegisters),
        currentUid: given.currentUid,
        now: given.now,
      })
    if (anew) addRecord(cashBookEntries, anew)
  })
}

/** Moves entries to today, as they stand on a day whose cash sheet was handed out without them. */
export const enterToday = (ids: readonly string[]): Changes =>
  inOneStep(() => {
    for (const id of ids) editCashEntry(id, { entryDate: dayOf(nowIso()) })
  })

/** Locks entries: after that, only a reversal corrects them. */
export function lockEntries(ids: readonly string[]): void {
  const { now, currentUid } = circumstances()
  inOneStep(() => {
    for (const id of ids)
      updateRecord(cashBookEntries, id, (entry): CashBookEntry => lockCashEntry(entry, now, currentUid))
  })
}

/** Closes a till up to the last day of a sheet that was handed out, and locks what stands on it. */
export const closePeriod = (registerId: string, ids: readonly string[], lastDay: string): Changes =>
  inOneStep(() => {
    lockEntries(ids)
    updateRecord(
      cashRegisters,
      registerId,
      ({ closedUntil, ...register }): CashRegister => ({
        ...register,
        closedUntil: closedUntil && closedUntil > lastDay ? closedUntil : lastDay,
      }),
    )
  })

export const saveCashCount = (count: CashCount): CashCount => addRecord(cashCounts, count)

/**
 * Books what a count has found too much or missing, today where the book is closed on its day. Once: a second press finds
 * it done, and so do two people who count the same till on devices of their own.
 */
export const bookDifference = (countId: string): Changes =>
  inOneStep(() => {
    const count = getRecord(cashCounts, countId)
    const difference = count && openDifference(count, entriesOf(count.registerId))
    const input =
      difference && !count.correctionEntryId && cashDifferenceCorrectionEntry({ ...count, difference })
    if (!input) return
    const now = nowIso()
    const isClosed = isDayClosed(input.entryDate, closingOfTill(count.registerId), now)
    const { registerId, countDate } = count
    const id = sharedId(`${registerId} ${countDate} difference ${difference}`, entriesOf(registerId))
    const entry = addCashEntry(registerId, { ...input, ...(isClosed && { entryDate: dayOf(now) }) }, id)
    if (entry) updateRecord(cashCounts, countId, { correctionEntryId: entry.id })
  })
