/*
 * Checks loose input and makes a journal entry of it. createJournalEntry looks at company, day and
 * number of legs, lets readLeg clean the legs, compares both sides through sumOf and fills in what
 * was left out. The first problem throws through fail, so a caller gets a complete entry or none.
 */
import { roundMoney } from '@common/money'
import type { LedgerSide } from '@/data/records/chartOfAccounts'
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso as now } from '@/shared/utils/plain'
import { type JournalSource, journalSources } from './journalSources'

/** A leg as a form or another program writes it. */
export interface LegInput {
  accountNumber?: string | number | null
  side?: string
  amount?: number | string
}

export interface JournalEntryInput extends Partial<Omit<JournalEntry, 'legs' | 'source' | 'description'>> {
  legs?: readonly LegInput[]
  source?: { type?: string; refId?: string | null }
  description?: string | null
}

/**
 * Calling this does not narrow types by itself, so checks of values that are used later return its
 * result.
 */
const fail = (problem: string): never => {
  throw new Error(`createJournalEntry: ${problem}`)
}

const sides: readonly unknown[] = ['soll', 'haben'] satisfies LedgerSide[]

function readLeg(leg: LegInput, index: number): JournalLeg {
  if (!isRecord(leg)) fail(`leg ${index} is not an object`)
  const accountNumber = String(leg.accountNumber ?? '').trim()
  if (!accountNumber) fail(`leg ${index} missing accountNumber`)
  if (!sides.includes(leg.side)) fail(`leg ${index} invalid side "${leg.side}"`)
  // Rounding comes before the sides are added up: "1.005" counts as 1.01 and balances with 1.01,
  // while 0.004 becomes 0 and is refused.
  const amount = roundMoney(Number(leg.amount))
  // An amount that rounds to 0 is none.
  if (!Number.isFinite(amount) || amount <= 0) fail(`leg ${index} amount must be a positive number`)
  return { accountNumber, side: leg.side as LedgerSide, amount }
}

/**
 * Rounded once more, because adding decimals such as 0.1 and 0.2 leaves a remainder that would
 * fail the strict comparison of both sides.
 */
export const sumOf = (legs: readonly JournalLeg[], side: LedgerSide): number =>
  roundMoney(legs.reduce((sum, leg) => (leg.side === side ? sum + leg.amount : sum), 0))

/** A whole, balanced entry, or an error that says what is wrong with it. */
export function createJournalEntry(input: JournalEntryInput, nowIso = now()): JournalEntry {
  const { companyId, date, source, legs } = input
  if (typeof companyId !== 'string' || !companyId) return fail('companyId is required')
  if (typeof date !== 'string' || !date) return fail('date is required')
  if (!Array.isArray(legs) || legs.length < 2) return fail('at least two legs are required')
  const read = legs.map(readLeg)
  const soll = sumOf(read, 'soll')
  const haben = sumOf(read, 'haben')
  if (soll !== haben) fail(`unbalanced entry (Soll ${soll.toFixed(2)} ≠ Haben ${haben.toFixed(2)})`)
  const type = source?.type ?? 'manual'
  if (!journalSources.includes(type as JournalSource)) fail(`invalid source.type "${type}"`)
  // An empty id or createdAt counts as missing. Only a real true makes an entry festgeschrieben; a
  // text such as "true" does not.
  return {
    id: input.id || generateId(),
    companyId,
    fiscalYearId: input.fiscalYearId ?? null,
    date,
    journalNo: input.journalNo ?? null,
    legs: read,
    taxCode: input.taxCode ?? null,
    source: { type: type as JournalSource, refId: source?.refId ?? null },
    belegfeld1: input.belegfeld1 ?? null,
    belegfeld2: input.belegfeld2 ?? null,
    description: String(input.description ?? ''),
    festgeschrieben: input.festgeschrieben === true,
    stornoOf: input.stornoOf ?? null,
    createdAt: input.createdAt || nowIso,
    createdBy: input.createdBy ?? null,
  }
}
