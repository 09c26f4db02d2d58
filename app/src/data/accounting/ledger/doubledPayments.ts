import { groupBy } from '@common/groupBy'
import { dayNumber } from '@common/wallTime'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry } from '@/data/records/journalEntries'

/** A payment that somebody seems to have booked by hand before it was booked by itself. */
export interface DoubledPayment {
  manual: JournalEntry
  payment: JournalEntry
}

/** Whoever books by hand does so on the day of the statement, or some days later. */
const longestDelay = 10

/** Bank accounts stand at 18…, tills at 16…. */
const moneyLegOf = ({ legs }: JournalEntry) => legs.find(({ accountNumber }) => /^1[68]/.test(accountNumber))

const keyOf = (entry: JournalEntry) => {
  const { accountNumber = '', side, amount } = moneyLegOf(entry) ?? {}
  return [accountNumber.slice(0, 2), side, amount].join(' ')
}

/**
 * Takes out payments that somebody has booked by hand: until that person says that they are two, one of them counts. Each
 * entry by hand stands for one payment at most.
 */
export function withoutDoubles(
  projected: readonly JournalEntry[],
  stored: readonly JournalEntry[],
  fiscalYears: readonly FiscalYear[],
): { entries: readonly JournalEntry[]; doubles: readonly DoubledPayment[] } {
  const reversed = new Set(stored.flatMap(({ stornoOf }) => stornoOf ?? []))
  const manual = groupBy(
    stored.filter(({ id, source }) => source.type === 'manual' && !reversed.has(id)),
    keyOf,
  )
  if (!manual.size) return { entries: projected, doubles: [] }
  const answers = new Map(
    fiscalYears.flatMap(({ payments = [] }) => payments.map(({ id, isDouble }) => [id, isDouble] as const)),
  )
  const booked = new Set(stored.flatMap(({ source }) => (source.type === 'payment' ? source.refId : [])))
  const used = new Set<JournalEntry>()
  const doubles: DoubledPayment[] = []
  const entries = projected.filter((payment) => {
    const { refId, type } = payment.source
    if (type !== 'payment' || booked.has(refId) || answers.get(refId ?? '') === false) return true
    const accounts = new Set(payment.legs.map(({ accountNumber }) => accountNumber))
    const isLike = (entry: JournalEntry) =>
      entry.legs.some((leg) => leg !== moneyLegOf(entry) && accounts.has(leg.accountNumber))
    const delay = ({ date }: JournalEntry) => Math.abs(dayNumber(date) - dayNumber(payment.date))
    const [twin] = (manual.get(keyOf(payment)) ?? [])
      .filter((entry) => !used.has(entry) && isLike(entry) && delay(entry) <= longestDelay)
      .sort((one, other) => delay(one) - delay(other))
    if (!twin) return true
    used.add(twin)
    if (!answers.has(refId ?? '')) doubles.push({ manual: twin, payment })
    return false
  })
  return { entries, doubles }
}
