import { roundMoney } from '@common/money'

/** How much of a day's pay is open, and what single lines of invoices have of the rest. */
export interface OpenDay {
  open: number
  billed: readonly number[]
}

interface PaidLine {
  amount: number
  hours?: number
  quantity?: number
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
  const left = [...lines]
  let others = 0
  for (const part of billed) {
    const index = left.findIndex(({ amount }) => roundMoney(amount) === roundMoney(part))
    if (index < 0) others += 1
    if (index < 0 || roundMoney(part - taken) > 0) continue
    taken = roundMoney(taken - part)
    left.splice(index, 1)
  }
  const renamed = others > 1 && taken > 0 ? repriced(left, taken) : null
  if (renamed) return renamed
  return left.flatMap((line) => {
    const part = Math.max(0, Math.min(taken, line.amount))
    if (!part) return line
    taken = roundMoney(taken - part)
    const amount = roundMoney(line.amount - part)
    if (!amount) return []
    const of = amount / line.amount
    return {
      ...line,
      amount,
      ...(line.hours !== undefined && { hours: line.hours * of }),
      ...(line.quantity !== undefined && { quantity: line.quantity * of }),
    }
  })
}
