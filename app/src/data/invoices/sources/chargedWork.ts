import { roundMoney } from '@common/money'
import { type PayLine, payFactors } from '@/data/time-tracking'

/** What a customer is charged for somebody's work. */
export interface ChargedRate {
  /** How many times their pay. */
  factor: number
  /** How long a day is that the customer buys; nothing where only the timesheet says it. */
  hours?: number | undefined
  /** What an hour of overtime costs as the terms of the order name it, and its surcharge in percent. */
  overtime?: { price: number; percent?: number | undefined } | undefined
}

export const asPaid: ChargedRate = { factor: 1 }

/** A line of pay at the price of the customer, with what the person gets for it. */
export type ChargedLine = PayLine & { paid: number }

const ofOvertime: readonly PayLine['kind'][] = ['overtime', 'beyondCap', 'dailyTier', 'weeklyTier']

function chargedLine(line: PayLine, { factor, overtime }: ChargedRate): ChargedLine {
  const { kind, hours, amount: paid } = line
  if (overtime && hours && paid && ofOvertime.includes(kind)) {
    const percent = kind === 'dailyTier' ? (overtime.percent ?? line.percent) : line.percent
    const priced = { ...line, price: overtime.price, ...(percent !== undefined && { percent }) }
    const { quantity, price } = payFactors(priced)
    return { ...priced, amount: roundMoney(quantity * price), paid }
  }
  if (factor === 1) return { ...line, paid }
  return {
    ...line,
    amount: roundMoney(paid * factor),
    ...(line.price !== undefined && { price: roundMoney(line.price * factor, 4) }),
    paid,
  }
}

/**
 * The work of a day as its customer is charged for it. Whoever buys a whole day has all of its hours, also those that the
 * person is paid as overtime: `overtimeWithin`.
 */
export function chargedWork(
  work: readonly PayLine[],
  overtimeWithin: readonly PayLine[],
  rate: ChargedRate,
): ChargedLine[] {
  const isPaidByHour = work.some(({ kind }) => kind === 'hours')
  const lines = work.map((line): ChargedLine => {
    if (!overtimeWithin.includes(line)) return chargedLine(line, rate)
    return isPaidByHour && line.kind === 'overtime'
      ? chargedLine({ ...line, kind: 'hours' }, rate)
      : { ...line, amount: 0, paid: line.amount }
  })
  // What costs the customer nothing is billed with the rest of the day: it would stay open for ever.
  const isFree = ({ amount, paid }: ChargedLine) => !amount && paid > 0
  const free = lines.filter(isFree).reduce((sum, { paid }) => sum + paid, 0)
  const first = lines.find(({ amount }) => amount)
  if (!free || !first) return lines
  return lines
    .filter((line) => !isFree(line))
    .map((line) => (line === first ? { ...line, paid: roundMoney(line.paid + free) } : line))
}
