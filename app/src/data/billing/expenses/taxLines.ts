import { roundMoney } from '@common/money'
import type { ExpenseTaxLine } from '@/data/records/expenses'

export interface PrintedTax {
  ratePercent: number
  taxAmount: number
}

/** Nets that follow from printed taxes miss the total by that much for each rate. */
export const roundingPerRate = 0.1

/**
 * What each rate takes of a total, from the taxes that a receipt prints. The line with the lowest rate takes what
 * rounding leaves over; more than that was free of tax, such as a city tax.
 */
export function splitByRates(gross: number, printed: readonly PrintedTax[]): ExpenseTaxLine[] {
  const lines = printed
    .filter(({ ratePercent, taxAmount }) => ratePercent > 0 && taxAmount !== 0)
    .map(({ ratePercent, taxAmount }) => ({
      id: `rate-${ratePercent}`,
      ratePercent,
      taxAmount,
      netAmount: roundMoney((taxAmount * 100) / ratePercent),
    }))
    .sort((one, other) => other.ratePercent - one.ratePercent)
  const rest = roundMoney(lines.reduce((left, line) => left - line.netAmount - line.taxAmount, gross))
  const lowest = lines.at(-1)
  if (lowest && Math.abs(rest) <= lines.length * roundingPerRate)
    lowest.netAmount = roundMoney(lowest.netAmount + rest)
  else if (rest) lines.push({ id: 'rate-0', ratePercent: 0, taxAmount: 0, netAmount: rest })
  return lines
}
