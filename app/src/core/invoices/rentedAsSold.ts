import { roundMoney } from '@common/money'
import { toInvoiceLine } from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import { isOrdered, orderedLines } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { dailyAmountOf } from '@/data/rental'
import { priceDecimals } from '@/shared/utils/readAmount'

/** The lines of a sub-rental at what its customer has ordered them for: days that are added cost as much. */
export function rentedAsSold(
  rental: RentalTransaction,
  quotes: readonly Quote[],
): (item: RentalTransactionItem) => RentalTransactionItem {
  const isOfRental = ({ sourceRef }: QuoteLineItem) =>
    sourceRef?.kind === 'subrental' && sourceRef.id === rental.id
  const sold = new Map(
    quotes
      .filter((quote) => isOrdered(quote) && (quote.currency || 'EUR') === (rental.currency || 'EUR'))
      .flatMap((quote) => orderedLines(quote).filter(isOfRental))
      .flatMap((line) => {
        const { unit, quantity = 0 } = toInvoiceLine(line)
        const price = lineNet(toInvoiceLine(line)) / quantity
        return line.rentedItem && unit === 'day' && price > 0
          ? [[line.rentedItem.lineId, roundMoney(price, priceDecimals)] as const]
          : []
      }),
  )
  return (item) => {
    const price = sold.get(item.id)
    const isUsual = price === undefined || roundMoney(dailyAmountOf({ ...item, quantity: 1 }) - price) === 0
    return isUsual ? item : { ...item, price, discount: 0 }
  }
}
