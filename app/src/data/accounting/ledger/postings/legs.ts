import { roundMoney } from '@common/money'
import type { JournalLeg } from '@/data/records/journalEntries'
import { otherSide } from '../journal/stornoEntry'

/** A leg whose amount is below 0 takes something back: it stands on the other side. */
export const leg = (accountNumber: string, side: JournalLeg['side'], amount: number): JournalLeg[] => {
  const rounded = roundMoney(amount)
  if (!rounded) return []
  const whole = { accountNumber, side, amount: Math.abs(rounded) }
  return [rounded > 0 ? whole : otherSide(whole)]
}

const sumOf = (legs: readonly JournalLeg[]) => roundMoney(legs.reduce((sum, { amount }) => sum + amount, 0))

/** Gives what is missing to the largest leg, so that an entry balances to the cent. */
export function fitLegsToTotal(legs: readonly JournalLeg[], target: number): JournalLeg[] {
  const kept = legs
    .filter(({ amount }) => amount > 0)
    .map((one) => ({ ...one, amount: roundMoney(one.amount) }))
  const [first] = kept
  if (!first) return []
  const missing = roundMoney(target - sumOf(kept))
  const largest = kept.reduce((best, one) => (one.amount > best.amount ? one : best), first)
  if (Math.abs(missing) >= 0.005) largest.amount = roundMoney(largest.amount + missing)
  return kept.filter(({ amount }) => amount > 0)
}
