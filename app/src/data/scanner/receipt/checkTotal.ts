import { roundMoney } from '@common/money'
import { findTaxLines } from './extractTaxRate'
import { amountsOf, type FoundTotal } from './extractTotalAmount'

const byCard =
  /(?<!\p{L})(?:girocard|ec[ -]?karte|ec[ -]?cash|kartenzahlung|kreditkarte|visa|mastercard|maestro|amex|card)(?!\p{L})/iu
const given = /(?<!\p{L})(?:gegeben|bar|cash\s+tendered|cash)(?!\p{L})/iu
const back = /(?<!\p{L})(?:r[üu]ckgeld|change(?:\s+due)?)(?!\p{L})/iu

/** What else on a receipt tells how much was paid: the card, the cash less the change, the taxed amounts. */
function witnessesOf(lines: readonly string[]): number[] {
  const lastOf = (label: RegExp) => amountsOf(lines.findLast((line) => label.test(line)) ?? '').at(-1)
  const [card, cash, change] = [byCard, given, back].map(lastOf)
  const taxes = findTaxLines(lines)
  const taxed = taxes.reduce((sum, { netAmount = 0, taxAmount }) => sum + netAmount + taxAmount, 0)
  return [
    ...(card ? [card] : []),
    ...(cash && change !== undefined ? [roundMoney(cash - change)] : []),
    ...(taxes.length && taxes.every(({ isProven }) => isProven) ? [roundMoney(taxed)] : []),
  ]
}

/** "37.79" and "37.70": the recognition takes one digit for another. */
function isMisread(one: number, other: number): boolean {
  const a = one.toFixed(2)
  const b = other.toFixed(2)
  return a.length === b.length && [...a].filter((digit, index) => digit !== b[index]).length === 1
}

/** Doubts a total that the rest of the receipt says otherwise, and corrects it where two others agree. */
export function checkTotal(total: FoundTotal, lines: readonly string[]): FoundTotal {
  const witnesses = witnessesOf(lines)
  if (witnesses.includes(total.value)) return total
  const others = witnesses.filter((value) => isMisread(value, total.value))
  const [other] = others
  if (other === undefined) return total
  return others.length > 1 && others.every((value) => value === other)
    ? { ...total, value: other, confidence: Math.min(total.confidence, 0.8) }
    : { ...total, confidence: Math.min(total.confidence, 0.65) }
}
