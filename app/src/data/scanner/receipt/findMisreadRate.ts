import { roundMoney } from '@common/money'
import { taxNames } from './amounts'
import { amountsOf } from './extractTotalAmount'
import type { TaxLine } from './receiptFields'

const taxLabel = new RegExp(`(?<!\\p{L})(?:${taxNames})(?!\\p{L})`, 'iu')
/** The usual rates in Germany and around it. */
const usualRates = [19, 7, 20, 10, 21, 25, 5]

/**
 * The tax on `gross` where its rate was misread, as "1%" for "7%", but its amount is printed: among the taxes, and of one
 * usual rate alone.
 */
export function findMisreadRate(
  gross: number,
  lines: readonly string[],
  readRates: readonly number[] = [],
): Required<TaxLine> | undefined {
  const isTax = (line = '') => taxLabel.test(line)
  const printed = lines
    .filter((line, index) => isTax(line) || isTax(lines[index - 1]) || isTax(lines[index + 1]))
    .flatMap(amountsOf)
  const fitting = usualRates
    .filter((rate) => !readRates.includes(rate))
    .flatMap((ratePercent) => {
      const tax = (gross * ratePercent) / (100 + ratePercent)
      const taxAmount = printed.find((amount) => amount > 0 && Math.abs(amount - tax) <= 0.011)
      return taxAmount ? [{ ratePercent, taxAmount, netAmount: roundMoney(gross - taxAmount) }] : []
    })
  return fitting.length === 1 ? fitting[0] : undefined
}
