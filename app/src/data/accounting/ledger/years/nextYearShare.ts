import { accountDefaultsForNumber } from '@common/accounting/positions'
import { roundMoney } from '@common/money'
import { dayNumber, monthNumber, toDay } from '@common/wallTime'
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'
import { otherSide } from '../journal/stornoEntry'

const isFirstOfMonth = (day: string) => day.endsWith('-01')
const dayAfter = (day: string) => toDay(dayNumber(day) + 1)
/** The length of a period: whole months where it has only such, as insurers reckon it; else days. */
function lengthOf(from: string, to: string, isInMonths: boolean): number {
  const next = dayAfter(to)
  return isInMonths ? monthNumber(next) - monthNumber(from) : dayNumber(next) - dayNumber(from)
}

/** Which part of a period lies after a day, from 0 to 1. */
export function shareAfter({ from, to }: { from: string; to: string }, lastDay: string): number {
  if (!(to > lastDay) || from > to) return 0
  const isInMonths = [from, dayAfter(to), dayAfter(lastDay)].every(isFirstOfMonth)
  const first = dayAfter(lastDay)
  return lengthOf(from > first ? from : first, to, isInMonths) / lengthOf(from, to, isInMonths)
}

/** Whether the share of the next year was taken out of an entry already, and nobody has reversed that. */
export const isDeferred = ({ id }: JournalEntry, journal: readonly JournalEntry[]): boolean =>
  journal.some(
    (entry) =>
      entry.source.type === 'manual' &&
      entry.source.refId === id &&
      !journal.some(({ stornoOf }) => stornoOf === entry.id),
  )

/** Whether an entry brings back on the next day what another one took out. */
const isReturnOf = (back: JournalEntry, taken: JournalEntry): boolean =>
  back.description === taken.description &&
  dayNumber(back.date) === dayNumber(taken.date) + 1 &&
  JSON.stringify(back.legs.map(otherSide)) === JSON.stringify(taken.legs)

/**
 * What has moved a part of an entry to the next year, and brought it back there. Half of that would leave a cost in both
 * years or in none, so each of the three leads to it.
 */
export function deferralWith(entry: JournalEntry, journal: readonly JournalEntry[]): JournalEntry[] {
  const reversed = new Set(journal.map(({ stornoOf }) => stornoOf))
  const manual = journal.filter(({ id, source }) => source.type === 'manual' && !reversed.has(id))
  const taken = manual.find(
    (one) =>
      one.source.refId && (one.id === entry.id || one.source.refId === entry.id || isReturnOf(entry, one)),
  )
  return taken ? [taken, ...manual.filter((one) => isReturnOf(one, taken)).slice(0, 1)] : []
}

const isResult = ({ accountNumber }: JournalLeg) =>
  ['aufwand', 'ertrag'].includes(accountDefaultsForNumber(accountNumber).type)

/** What an entry has of costs and income, less what belongs to other years. VAT stays where it is. */
export const resultLegsOf = ({ legs }: JournalEntry, share: number): JournalLeg[] =>
  legs
    .filter(isResult)
    .map((leg) => ({ ...leg, amount: roundMoney(leg.amount * share) }))
    .filter(({ amount }) => amount > 0)
