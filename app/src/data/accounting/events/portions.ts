import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'

/** What one VAT rate takes of a document. */
export interface RatePart {
  rate: number
  net: number
  vat: number
}

const grossOf = ({ net, vat }: RatePart) => roundMoney(net + vat)

/** What of a document is settled once that much of its total is. */
function settled(parts: readonly RatePart[], total: number, amount: number): RatePart[] {
  if (amount === total) return [...parts]
  const share = total ? amount / total : 0
  const gross = allocateCentsLargestRemainder(
    parts.map((part) => ({ key: '', value: grossOf(part) * share })),
  )
  return parts.map((part, index) => {
    const vat = roundMoney(part.vat * share)
    return { rate: part.rate, vat, net: roundMoney((gross[index] ?? 0) - vat) }
  })
}

export interface Portions {
  total: number
  next: (amount: number) => RatePart[]
}

/**
 * Takes one payment after the other from a document, each with its share of every rate. Whatever the steps, they add up
 * to the document to the cent.
 */
export function createPortions(parts: readonly RatePart[]): Portions {
  const total = roundMoney(parts.reduce((sum, part) => sum + grossOf(part), 0))
  let done = 0
  let before = settled(parts, total, 0)
  return {
    total,
    next(amount: number): RatePart[] {
      done = roundMoney(done + amount)
      const after = settled(parts, total, done)
      const step = after.map(({ rate, net, vat }, index) => ({
        rate,
        net: roundMoney(net - (before[index]?.net ?? 0)),
        vat: roundMoney(vat - (before[index]?.vat ?? 0)),
      }))
      before = after
      return step.filter(({ net, vat }) => net || vat)
    },
  }
}
