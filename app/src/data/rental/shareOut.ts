import type { RentalTransactionItem } from '@/data/records/rentalTransactions'

type Priced = Pick<RentalTransactionItem, 'price' | 'quantity'>

/** The price of a set, shared out among its lines by what they cost alone. */
export function shareOut<Line extends Priced>(price: number, lines: readonly Line[]): Line[] {
  const alone = lines.map((line) => (line.price ?? 0) * (line.quantity ?? 1))
  const whole = alone.reduce((sum, amount) => sum + amount, 0)
  // Not rounded: equal things have one price, and papers add up to the cent all the same.
  const shareOf = (amount: number) => (whole ? (price * amount) / whole : price / lines.length)
  return lines.map((line, index) => ({ ...line, price: shareOf(alone[index] ?? 0) / (line.quantity || 1) }))
}
