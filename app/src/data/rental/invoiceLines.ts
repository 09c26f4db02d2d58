import { roundMoney } from '@common/money'
import { lineNet } from '@common/sales/totals'
import { subrentalItemToInvoiceLine } from '@/data/invoices'
import type { InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'
import { billOf, type SubrentalDocumentLine } from './bill'

const priceDecimals = 6

/** The line comes to this amount, to the cent, whatever its price and discount round to. */
function withNet(line: InvoiceLineItem, net: number): InvoiceLineItem {
  const { quantity = 0, unitPrice = 0, lineDiscountValue } = line
  if (lineNet(line) === net || !quantity) return { ...line, lineNet: net }
  return lineDiscountValue
    ? {
        ...line,
        lineNet: net,
        lineDiscountType: 'absolute',
        lineDiscountValue: roundMoney(quantity * unitPrice - net, priceDecimals),
      }
    : { ...line, lineNet: net, unitPrice: roundMoney(net / quantity, priceDecimals) }
}

export const unitsForDays = (t: Translate, units: number, days: number): string =>
  t('subrentals.paper.units', '{units} units for {days} days', { units, days })

/** How many units go for how many days, where the quantity of days alone does not tell. */
function unitsText({ quantity }: SubrentalDocumentLine, days: number, t: Translate): string {
  if (quantity === 'blanket') return t('subrentals.paper.blanket', 'blanket')
  return quantity === 1 || days === 1 ? '' : unitsForDays(t, quantity, days)
}

/** The lines of an invoice or a quote, in the language of `t`. `usualTaxRate` is for rentals that name none. */
export function subrentalToInvoiceLines(
  rental: RentalTransaction,
  usualTaxRate: number,
  t: Translate,
): InvoiceLineItem[] {
  const taxRate = rental.tax_rate ?? usualTaxRate
  const { lines, days, difference } = billOf(rental)
  const printed = lines.map((line, index) => {
    const texts = [line.name, line.description, unitsText(line, days, t), line.note]
    const item = {
      name: texts.filter((text) => text?.trim()).join('\n'),
      ...(line.quantity !== 'blanket' && { quantity: line.quantity }),
      price: line.unitPrice,
      discount: line.discountPct,
      unit: 'day',
    }
    return {
      ...withNet(subrentalItemToInvoiceLine(item, index, rental.id, taxRate, days), line.total),
      rentedItem: {
        lineId: line.id,
        ...(line.gear_id && { gearId: line.gear_id }),
        quantity: line.quantity === 'blanket' ? 1 : line.quantity,
      },
    }
  })
  if (!difference) return printed
  const agreed = { name: t('subrentals.paper.agreed', 'Agreed price'), unit: 'flat', quantity: 1 }
  const line = subrentalItemToInvoiceLine(agreed, printed.length, rental.id, taxRate, 1)
  return [...printed, { ...line, unitPrice: difference, lineNet: difference }]
}
