import { roundMoney } from '@common/money'
import type { ExtraLine, PayLine } from './calculator/types'
import { minutesOf } from './calculator/wholeMinutes'

interface Factors {
  quantity: number
  unit: 'day' | 'hour' | 'km'
  price: number
}

export interface PaySum extends Factors {
  name: string
  amount: number
  /** Each day was rounded by itself, so the product may be a cent off: then the amount stands alone. */
  isProduct: boolean
}

/** What of a line of pay can be counted, and at which price. */
export function payFactors({ kind, hours, price = 0, percent = 100, amount }: PayLine): Factors {
  const isWholeDay = !hours || kind === 'travel'
  return isWholeDay
    ? { quantity: 1, unit: 'day', price: amount }
    : { quantity: minutesOf(hours) / 60, unit: 'hour', price: (price * percent) / 100 }
}

export const extraFactors = ({ kind, quantity = 1, price, amount }: ExtraLine): Factors => ({
  quantity,
  unit: kind === 'mileage' ? 'km' : 'day',
  price: price ?? amount,
})

/** Equal lines of several days as one: what was paid for, how much of it, at which price. */
export function sumPay<Line extends { amount: number }>(
  lines: readonly Line[],
  nameOf: (line: Line) => string,
  factorsOf: (line: Line) => Factors,
): (PaySum & { lines: Line[] })[] {
  const sums = new Map<string, Omit<PaySum, 'isProduct'> & { lines: Line[] }>()
  for (const line of lines) {
    const name = nameOf(line)
    const { quantity, unit, price } = factorsOf(line)
    const key = `${name}|${price}`
    const sum = sums.get(key) ?? { name, quantity: 0, unit, price, amount: 0, lines: [] }
    sum.quantity += quantity
    sum.amount = roundMoney(sum.amount + line.amount)
    sum.lines.push(line)
    sums.set(key, sum)
  }
  return [...sums.values()].map((sum) => ({
    ...sum,
    isProduct: roundMoney(sum.quantity * sum.price) === sum.amount,
  }))
}
