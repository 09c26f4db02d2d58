/*
 * Checks a finished document against some rules of EN 16931 and returns a warning for each broken
 * one. It works on the read values alone, doesn't change them and gives an empty list for no
 * document.
 */
import { roundMoney } from '@common/money'
import type { EInvoiceDocument, EInvoiceWarning } from './eInvoiceDocument'

/** Programs round in different places. */
const tolerance = 0.01

/** Whether two amounts are the same one. */
export const isSameAmount = (one: number, other: number): boolean =>
  Math.abs(roundMoney(one - other)) <= tolerance

/** What doesn't add up in an invoice. It never stands in the way of the import. */
export function validateEn16931(document: EInvoiceDocument | null | undefined): EInvoiceWarning[] {
  if (!document) return []
  const { seller, lineItems, taxBreakdown, grandTotal, taxBasisTotal, taxTotal, lineNetTotal } = document
  const sumOfLines = lineItems.reduce((sum, { lineNet }) => sum + lineNet, 0)
  // Each entry is true when its rule is broken. A grand total of 119.05 against 100 + 19 is
  // reported. The line sum is compared only if the stated total isn't 0, because the readers write
  // 0 for a missing one. Tax groups at 0% are passed over.
  const rules: [isBroken: boolean, rule: string, message: string][] = [
    [!document.invoiceNumber, 'BR-02', 'Missing invoice number.'],
    [!document.issueDate, 'BR-03', 'Missing issue date.'],
    [!seller.name, 'BR-06', 'Missing seller name.'],
    [!seller.vatId && !seller.taxNumber, 'BR-CO-26', 'Seller has no VAT ID or tax number.'],
    [
      !isSameAmount(grandTotal, taxBasisTotal + taxTotal),
      'BR-CO-15',
      'Grand total does not equal taxable basis + VAT.',
    ],
    [!lineItems.length, 'BR-16', 'Invoice has no line items.'],
    [
      lineItems.length > 0 && lineNetTotal !== 0 && !isSameAmount(sumOfLines, lineNetTotal),
      'BR-CO-10',
      'Sum of line nets does not equal the line total amount.',
    ],
    ...taxBreakdown.map(({ ratePercent, basis, amount }): [boolean, string, string] => [
      ratePercent > 0 && !isSameAmount(amount, (basis * ratePercent) / 100),
      'BR-S-08',
      `VAT amount for the ${ratePercent}% category does not match basis × rate.`,
    ]),
    [grandTotal > 0 && !document.dueDate, 'BR-CO-25', 'No due date / payment terms for an amount payable.'],
  ]
  // Keeps the order of the rules and drops the flag.
  return rules.flatMap(([isBroken, rule, message]) => (isBroken ? [{ rule, message }] : []))
}
