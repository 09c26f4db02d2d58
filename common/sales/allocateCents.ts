import { groupBy } from '../groupBy'
import { roundMoney } from '../money'

/**
 * Rounds amounts so that those of one key add up to their rounded sum: the cents that are missing go to whoever lost
 * most by rounding.
 */
export function allocateCentsLargestRemainder(
  items: readonly { key: string | number; value: number }[],
): number[] {
  const shares = items.map(({ value }) => roundMoney(value))
  const residual = (index: number) => (items[index]?.value ?? 0) - (shares[index] ?? 0)
  for (const places of groupBy([...items.keys()], (index) => String(items[index]?.key)).values()) {
    const sumOf = (amounts: readonly number[]) =>
      places.reduce((sum, place) => sum + (amounts[place] ?? 0), 0)
    const whole = roundMoney(sumOf(items.map(({ value }) => value)))
    const missing = Math.round((whole - sumOf(shares)) * 100)
    const sign = Math.sign(missing)
    const order = places.toSorted((one, other) => sign * (residual(other) - residual(one)))
    for (const place of order.slice(0, Math.abs(missing)))
      shares[place] = roundMoney((shares[place] ?? 0) + sign / 100)
  }
  return shares
}
