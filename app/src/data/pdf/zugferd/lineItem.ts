/*
 * Writes one invoice line as XML in which quantity, price, discount and net amount agree with each
 * other. lineItem works out the net and the undiscounted amount with the document's sign, priceOf
 * finds a quantity and price that reproduce the amount, and whatever lies between the two goes out
 * as an allowance on the line.
 */
import { roundMoney } from '@common/money'
import { lineNet } from '@common/sales/totals'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { element } from '@/shared/utils/writeXml'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { formatZugferdAmount, formatZugferdPrice, formatZugferdRate, unitCodeOf } from './formats'
import { categoryOf } from './taxes'

/**
 * Quantity and price are held as the texts that go into the XML, so priceOf can test the rounded
 * figures a reader will multiply.
 */
interface LinePrice {
  quantity: string
  unitCode: string
  price: string
  /** For how many units the price is; one where this is missing. */
  basis?: string
}

/** A price and a quantity that give the amount before the line's discount. Prices are never below 0 here. */
function priceOf(
  { quantity = 0, unitPrice = 0, unit }: InvoiceLineItem,
  full: number,
  net: number,
): LinePrice {
  // A line still negative after the sign becomes minus one flat unit at a positive price: a net of
  // -50 goes out as -1 at 50.00. The price comes from the net, so any discount is already in it.
  if (net < 0) return { quantity: '-1', unitCode: unitCodeOf('flat'), price: formatZugferdPrice(-net) }
  // A minus in the record is cancelled by the sign of a reversal: -2 at 10 gives a full amount of
  // 20 and is written as 2 at 10.00.
  const price = formatZugferdPrice(Math.abs(unitPrice))
  const count = formatZugferdRate(Math.abs(quantity))
  const unitCode = unitCodeOf(unit)
  if (roundMoney(Number(price) * Number(count)) === full) return { quantity: count, unitCode, price }
  // The price of one has more decimals than may be written: then it is that of all.
  const whole = formatZugferdPrice(full)
  // 3000 at 0.33333 makes 999.99, but the written price 0.3333 would give 999.90, so the price
  // becomes 999.99 for a basis of 3000. A count written as 0 can't serve as a basis, hence the
  // single flat unit.
  return Number(count) > 0
    ? { quantity: count, unitCode, price: whole, basis: count }
    : { quantity: '1', unitCode: unitCodeOf('flat'), price: whole }
}

/** One line; `sign` is -1 on a reversal, whose amounts are turned round. */
export function lineItem(
  { invoice, contents }: InvoiceDocument,
  line: InvoiceLineItem,
  position: number,
  sign: number,
) {
  const net = lineNet(line) * sign
  const full = roundMoney((line.quantity ?? 0) * (line.unitPrice ?? 0)) * sign
  const { quantity, unitCode, price, basis } = priceOf(line, full, net)
  // With 200 in full and 180 net, an allowance of 20.00 is written; at 0 the element is left out.
  // A negative net already went into the price whole, so a discount here would count twice.
  const discount = net < 0 ? 0 : roundMoney(full - net)
  const { code, rate } = categoryOf(invoice, line.taxRate, contents.seller?.countryCode)
  return element('ram:IncludedSupplyChainTradeLineItem', [
    element('ram:AssociatedDocumentLineDocument', [element('ram:LineID', String(position))]),
    element('ram:SpecifiedTradeProduct', [
      element('ram:Name', (line.description ?? '').replace(/\s+/g, ' ').trim() || '–'),
    ]),
    element('ram:SpecifiedLineTradeAgreement', [
      element('ram:NetPriceProductTradePrice', [
        element('ram:ChargeAmount', price),
        element('ram:BasisQuantity', basis, { unitCode }),
      ]),
    ]),
    element('ram:SpecifiedLineTradeDelivery', [element('ram:BilledQuantity', quantity, { unitCode })]),
    element('ram:SpecifiedLineTradeSettlement', [
      element('ram:ApplicableTradeTax', [
        element('ram:TypeCode', 'VAT'),
        element('ram:CategoryCode', code),
        element('ram:RateApplicablePercent', formatZugferdRate(rate)),
      ]),
      discount
        ? element('ram:SpecifiedTradeAllowanceCharge', [
            element('ram:ChargeIndicator', [element('udt:Indicator', 'false')]),
            element('ram:ActualAmount', formatZugferdAmount(discount)),
            element('ram:ReasonCode', '95'),
          ])
        : null,
      element('ram:SpecifiedTradeSettlementLineMonetarySummation', [
        element('ram:LineTotalAmount', formatZugferdAmount(net)),
      ]),
    ]),
  ])
}
