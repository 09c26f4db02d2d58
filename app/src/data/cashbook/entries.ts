/*
 * Creates, edits and reverses entries of the cash book without changing the list it is given: each
 * function checks, builds a new list and returns it, or throws a CashBookError. Input is checked
 * first, then whether the day is still open, and at the end whether the till would be overdrawn,
 * since that needs the finished entry in its place in the ledger. Direction and VAT are derived
 * from the type and amount, so they are worked out anew when those change. Locked entries accept
 * only a few fields and are otherwise corrected by a reversal.
 */
import { roundMoney } from '@common/money'
import { dayOf } from '@/data/accounting'
import type { CashBookEntry, CashEntryType } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { stableId } from '@/shared/utils/stableId'
import { CashBookError, expectAmount, expectDay } from './cashBookError'
import { closingOf, isDayClosed } from './closing'
import { isCashEntryLocked } from './isCashEntryLocked'
import { cashLedger, nextBelegNr } from './ledger'
import { oppositeOf } from './reversals'
import { withTrail } from './withTrail'

export interface CashEntryInput {
  type: CashEntryType
  amountGross: number
  /** "YYYY-MM-DD" */
  entryDate: string
  description: string
  /** The direction is only asked for transfers: other types have theirs. */
  direction?: 'in' | 'out'
  counterparty?: string | null
  vatRate?: number | null
  categoryId?: string | null
  userNotes?: string | null
}

/**
 * Time, id and user come from the caller, so the same input gives the same entry.
 */
interface Circumstances {
  now: string
  id: string
  currentUid: string
  register?: CashRegister | undefined
  /** Those of the company that the till belongs to. */
  lockedYears?: readonly FiscalYear[] | undefined
}

/**
 * A transfer without a direction counts as money in. For other types a given direction is ignored.
 */
export function directionOf(type: CashEntryType, given?: 'in' | 'out'): 'in' | 'out' {
  if (type === 'transfer') return given ?? 'in'
  return type === 'income' || type === 'deposit' ? 'in' : 'out'
}

type Taxed = Pick<CashBookEntry, 'type' | 'sourceType' | 'amountGross' | 'vatRate'>

/** The VAT of an entry. Only own income and costs count for taxes; that of a reflection is in its source. */
function vatOf({ type, sourceType, amountGross, vatRate }: Taxed) {
  // The rate is cleared as well, so spreading the result over an entry leaves no old tax behind.
  if (sourceType !== 'native' || (type !== 'income' && type !== 'expense'))
    return { netAmount: null, vatAmount: null, vatRate: null }
  const rate = Math.max(0, vatRate ?? 0)
  // The VAT is what remains of the gross amount, not rounded from the rate, so both parts add up:
  // 100 at 19 % gives 84.03 and 15.97.
  const netAmount = roundMoney(amountGross / (1 + rate / 100))
  return { netAmount, vatAmount: roundMoney(amountGross - netAmount), vatRate: rate }
}

/**
 * Nobody can take out more than was in: an earlier day is tried against everything after it. Whoever puts money into a
 * till that lacks some may do so.
 */
function expectCovered(
  register: CashRegister,
  { before, after, id }: Record<'before' | 'after', readonly CashBookEntry[]> & { id: string },
  [message, field]: readonly [string, string],
): void {
  // A new entry isn't in the ledger before, and its place of -1 is dropped. A moved one has two
  // places, and the earlier is where balances begin to differ.
  const ledgers = [before, after].map((entries) => cashLedger(register, entries))
  const places = ledgers.map((ledger) => ledger.findIndex((row) => row.id === id)).filter((at) => at >= 0)
  // The row before the change counts, too: it is what was there to begin with.
  const start = Math.max(0, Math.min(...places) - 1)
  // Both minimums start at 0, so only balances below it matter. A till at -100 may take 40, as its
  // lowest point stays -100; another expense of 10 would make it -110 and is refused.
  const [lowestBefore = 0, lowest = 0] = ledgers.map((ledger) =>
    ledger.slice(start).reduce((least, row) => Math.min(least, row.runningBalance), 0),
  )
  if (lowest < lowestBefore) throw new CashBookError(message, 'cashEntry.negativeBalance', field)
}

const wouldOverdraw = [
  'This change would make the Kassenbestand negative at some point (GoBD).',
  'amountGross',
] as const

/** What was handed out stays as it was: entries that come late stand on a day that is still open. */
function expectOpen(
  { registerId, entryDate }: Pick<CashBookEntry, 'registerId' | 'entryDate'>,
  entries: readonly CashBookEntry[],
  { now, register, lockedYears }: Pick<Circumstances, 'now' | 'register' | 'lockedYears'>,
): void {
  // Without the register, only locked entries and years can close the day, as closedUntil isn't
  // known.
  const closing = closingOf(register ?? { id: registerId }, entries, lockedYears)
  if (isDayClosed(entryDate, closing, now)) {
    throw new CashBookError(`The cash book is closed up to ${closing?.day}.`, 'cashEntry.closed', 'entryDate')
  }
}

/** An entry that somebody writes into the book, with the next number of its till. */
export function createCashEntry(
  entries: readonly CashBookEntry[],
  input: CashEntryInput,
  { now, id, currentUid, register, lockedYears }: Circumstances & { register: CashRegister },
): { entries: readonly CashBookEntry[]; entry: CashBookEntry } {
  if (register.status === 'archived')
    throw new CashBookError('An archived register takes no new entries.', 'cashEntry.register', 'registerId')
  expectAmount(input.amountGross)
  // Has to come before expectOpen, which compares days as text and would get a meaningless answer
  // from anything else.
  expectDay(input.entryDate, 'Entry date', 'cashEntry.date', 'entryDate')
  expectOpen({ registerId: register.id, entryDate: input.entryDate }, entries, {
    now,
    register,
    lockedYears,
  })
  const { type, description, entryDate, counterparty = null, categoryId = null, userNotes = null } = input
  // Rounded before the VAT is worked out, so net and VAT add up to the stored amount.
  const amountGross = roundMoney(input.amountGross)
  const entry: CashBookEntry = {
    id,
    registerId: register.id,
    companyId: register.companyId ?? null,
    belegNr: nextBelegNr(entries, register.id),
    entryDate,
    type,
    description,
    counterparty,
    amountGross,
    direction: directionOf(type, input.direction),
    ...vatOf({ type, amountGross, sourceType: 'native', vatRate: input.vatRate ?? null }),
    categoryId,
    userNotes,
    sourceType: 'native',
    sourceId: null,
    isReversal: false,
    reversalOfId: null,
    reversalReason: null,
    immutableSince: null,
    festgeschrieben: false,
    lockedSnapshot: null,
    statusEvents: [{ id: stableId(`created ${id}`), at: now, byUid: currentUid, action: 'created' }],
    createdAt: now,
    updatedAt: now,
  }
  const next = [...entries, entry]
  expectCovered(register, { before: entries, after: next, id }, wouldOverdraw)
  return { entries: next, entry }
}

/**
 * What may still change after locking. One other field in a patch refuses all of it, even if its
 * value would stay the same.
 */
const openWhenLocked: readonly string[] = ['userNotes', 'attachmentBlobKey', 'attachmentMimeType']

export function updateCashEntry(
  entries: readonly CashBookEntry[],
  id: string,
  patch: Partial<CashBookEntry>,
  {
    now,
    currentUid,
    register,
    lockedYears,
  }: Pick<Circumstances, 'now' | 'register' | 'lockedYears'> & { currentUid?: string },
): readonly CashBookEntry[] {
  const before = entries.find((entry) => entry.id === id)
  // An unknown id is no error: the same list comes back.
  if (!before) return entries
  const replace = (entry: CashBookEntry) => entries.map((each) => (each.id === id ? entry : each))
  if (isCashEntryLocked(before)) {
    const closed = Object.keys(patch).find((field) => !openWhenLocked.includes(field))
    if (closed) {
      throw new CashBookError(
        `Entry is festgeschrieben — "${closed}" is read-only. Book a reversal (Storno) to correct it.`,
        'cashEntry.locked',
        closed,
      )
    }
    return replace({ ...before, ...patch, updatedAt: now })
  }
  // Null counts as given, so an amount or a day can't be cleared this way.
  const has = (...fields: (keyof CashBookEntry)[]) => fields.some((field) => patch[field] !== undefined)
  if (has('amountGross')) expectAmount(patch.amountGross)
  if (has('entryDate')) expectDay(patch.entryDate, 'Entry date', 'cashEntry.date', 'entryDate')
  // An entry with a source keeps a changed day in openDay, too, so that it can be told from the
  // day of its source.
  const { entryDate: openDay } = before.sourceType === 'native' ? {} : patch
  let entry: CashBookEntry = { ...before, ...patch, ...(openDay && { openDay }), updatedAt: now }
  // Asked only when the day changes: the description of an open entry in closed days can still be
  // corrected.
  if (entry.entryDate !== before.entryDate) expectOpen(entry, entries, { now, register, lockedYears })
  // A transfer that went out and becomes a deposit has to turn to "in".
  if (has('type', 'direction')) entry = { ...entry, direction: directionOf(entry.type, entry.direction) }
  const isTaxed = entry.sourceType === 'native' && (entry.type === 'income' || entry.type === 'expense')
  // Runs after the new type is in place. Untaxed entries lose their VAT at each edit; taxed ones
  // are worked out again only if amount, type or rate were given.
  if (!isTaxed || 'vatRate' in patch || has('amountGross', 'type')) entry = { ...entry, ...vatOf(entry) }
  // The trail compares the old entry with the new one, so direction and VAT must be settled by
  // now.
  const next = replace(withTrail(before, entry, { now, currentUid }))
  // Without a register there is no opening balance to start from, and the check is left out.
  if (register && has('amountGross', 'entryDate', 'direction', 'type'))
    expectCovered(register, { before: entries, after: next, id }, wouldOverdraw)
  return next
}

/** Takes an entry back by one of today that does the opposite. */
export function reverseCashEntry(
  entries: readonly CashBookEntry[],
  id: string,
  { now, id: newId, currentUid, reason, register }: Circumstances & { reason?: string | null },
): { entries: readonly CashBookEntry[]; reversal: CashBookEntry } {
  const reversed = entries.find((entry) => entry.id === id)
  const field = 'reversalOfId'
  if (!reversed)
    throw new CashBookError('Cannot reverse — entry not found.', 'cashEntry.reverseMissing', field)
  if (reversed.isReversal) {
    throw new CashBookError(
      'A reversal entry cannot itself be reversed.',
      'cashEntry.reverseOfReversal',
      field,
    )
  }
  // The link in the reversal is the only sign that an entry was taken back; the original isn't
  // marked, as it may be locked.
  if (entries.some(({ reversalOfId }) => reversalOfId === id))
    throw new CashBookError('This entry was reversed before.', 'cashEntry.reversedTwice', field)
  // Copies the original, then overrides what must differ, so the order of the spreads matters.
  // Today is never a closed day, which is why expectOpen isn't needed. The lock is reset, as the
  // copy may come from a locked entry.
  const reversal: CashBookEntry = {
    ...reversed,
    id: newId,
    belegNr: nextBelegNr(entries, reversed.registerId),
    entryDate: dayOf(now),
    ...oppositeOf(reversed),
    isReversal: true,
    reversalOfId: id,
    reversalReason: reason || null,
    immutableSince: null,
    festgeschrieben: false,
    lockedSnapshot: null,
    userNotes: null,
    statusEvents: [
      { id: stableId(`reversal ${id}`), at: now, byUid: currentUid, action: 'reversal', detail: id },
    ],
    createdAt: now,
    updatedAt: now,
  }
  const next = [...entries, reversal]
  // Only a reversal that takes money out can overdraw the till; taking back an expense brings
  // money in.
  if (reversal.direction === 'out' && register) {
    expectCovered(register, { before: entries, after: next, id: newId }, [
      'This reversal would drive the Kassenbestand negative — reconcile the till first (GoBD).',
      field,
    ])
  }
  return { entries: next, reversal }
}
