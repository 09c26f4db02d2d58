import { roundMoney } from '@common/money'
import type { BilledPayLine } from '@/data/records/invoices'

/** How much of a day's pay is open, and what single lines of invoices have of the rest. */
export interface OpenDay {
  open: number
  billed: readonly BilledPayLine[]
}

interface PaidLine extends BilledPayLine {
  quantity?: number
}

/** Whether a part is some of the hours of a line, at the same price: the day has got longer since, or it is all of them. */
const isWithin = ({ kind, amount, hours, from, isUnpaid }: BilledPayLine, line: PaidLine): boolean =>
  !!hours &&
  line.isUnpaid === isUnpaid &&
  line.kind === kind &&
  line.from === from &&
  amount <= line.amount &&
  Math.abs((line.amount / (line.hours ?? 0)) * hours - amount) < 0.02

const withoutPart = <Line extends PaidLine>(line: Line, part: number): Line | [] => {
  const amount = roundMoney(line.amount - part)
  if (!amount) return []
  const of = amount / line.amount
  return {
    ...line,
    amount,
    ...(line.hours !== undefined && { hours: line.hours * of }),
    ...(line.quantity !== undefined && { quantity: line.quantity * of }),
  }
}

/**
 * The lines of pay that are left of a day: without those that are billed as they stand, and less what was paid besides.
 * Where several lines were billed at other prices, `repriced` says how to name what is left of them all.
 */
export function openLines<Line extends PaidLine>(
  lines: readonly Line[],
  { open, billed }: OpenDay,
  repriced: (left: readonly Line[], taken: number) => Line[] | null,
): Line[] {
  let taken = roundMoney(lines.reduce((sum, { amount }) => sum + amount, 0) - open)
  let left = [...lines]
  let others = 0
  for (const part of billed) {
    const isWhole = ({ amount, isUnpaid }: Line) =>
      roundMoney(amount) === roundMoney(part.amount) && isUnpaid === part.isUnpaid
    const found = left.find((line) => isWithin(part, line)) ?? left.find(isWhole)
    if (!found) others += 1
    if (!found || roundMoney(part.amount - taken) > 0) continue
    taken = roundMoney(taken - part.amount)
    left = left.flatMap((line) => (line === found ? withoutPart(line, part.amount) : line))
  }
  const renamed = others > 1 && taken > 0 ? repriced(left, taken) : null
  if (renamed) return renamed
  return left.flatMap((line) => {
    const part = Math.max(0, Math.min(taken, line.amount))
    if (!part) return line
    taken = roundMoney(taken - part)
    return withoutPart(line, part)
  })
}
