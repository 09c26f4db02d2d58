import { allocateCentsLargestRemainder } from './allocateCents'
import { lineNet, type PricedLine } from './totals'

const rateIn = ({ taxRate }: PricedLine) => (Number.isFinite(taxRate) ? Number(taxRate) : 0)

/**
 * What consumers read beside each line: its price with tax, in whole cents. Lines that count together add up to their
 * total before the discount, so pass those in one call, and each other one by itself.
 */
export const grossAmounts = (lines: readonly PricedLine[], taxTreatment = 'standard'): number[] =>
  allocateCentsLargestRemainder(
    lines.map((line) => {
      const rate = taxTreatment === 'standard' ? rateIn(line) : 0
      return { key: rateIn(line), value: lineNet(line) * (1 + rate / 100) }
    }),
  )
