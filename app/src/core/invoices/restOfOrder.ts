import { roundMoney } from '@common/money'
import { toInvoiceLine } from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import { getOwnedGearRentalRates } from '@/data/owned-gear'
import { daysOfService, gearCountOf, orderedLines } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { ownedGear } from '@/data/records/ownedGear'
import { shareOut } from '@/data/rental'
import { priceDecimals } from '@/shared/utils/readAmount'
import { stableId } from '@/shared/utils/stableId'
import { readGearTitle } from '../devices/gearTitle'
import { getRecord } from '../records'
import { readBilled, readSoldDays, thereIs } from './billed'
import { type BillingRecords, createReader, type Part, soldThings, thingOf } from './billedParts'

interface Share {
  amount: number
  /** From 0, where all of it is billed, to 1. */
  open: number
}

/** A fixed discount where only a part of what it was given for is left. */
const partOf = <Discount extends { type?: string; value?: number }>(discount: Discount, share: number) =>
  discount.type === 'absolute' ? { ...discount, value: roundMoney((discount.value ?? 0) * share) } : discount

/** What is left of a line. Noted days are left one by one. */
function restOfLine(line: QuoteLineItem, shares: readonly Share[]): QuoteLineItem | undefined {
  const { quantity = 1, lineDiscount, timeEntryIds, timeEntryPay } = line
  if (!quantity || shares.every(({ open }) => open === 1)) return line
  const sumOf = (pick: (share: Share) => number) => shares.reduce((sum, share) => sum + pick(share), 0)
  const open = timeEntryIds
    ? sumOf((share) => share.amount * share.open) / (sumOf(({ amount }) => amount) || 1)
    : Math.max(...shares.map((share) => share.open))
  const left = roundMoney(quantity * open, 6)
  const isLeft = (_: unknown, index: number) => !!shares[index]?.open
  return left
    ? {
        ...line,
        quantity: left,
        ...(lineDiscount && { lineDiscount: partOf(lineDiscount, left / quantity) }),
        ...(timeEntryIds && { timeEntryIds: timeEntryIds.filter(isLeft) }),
        ...(timeEntryPay && {
          // Of each day so much as is left of it, not the same part of all.
          timeEntryPay: timeEntryPay
            .map((pay, index) => ({ ...pay, amount: roundMoney(pay.amount * (shares[index]?.open ?? 0)) }))
            .filter(isLeft),
        }),
      }
    : undefined
}

/** The things of a set, each with its part of the price: somebody may have billed one of them by itself. */
function thingsOfSet(line: QuoteLineItem, quote: Quote, { sets }: BillingRecords): QuoteLineItem[] {
  const { id: lineId, gearRef, unitPrice = 0, quantity: sold = 1, lineDiscount } = line
  const titleOf = readGearTitle()
  const { units, days } = gearCountOf(line, daysOfService(quote)) ?? { units: 1, days: sold }
  const items = sets.find(({ id }) => id === gearRef?.id)?.items ?? []
  const priced = items.map(({ owned_gear_id: gearId, quantity = 1 }) => {
    const gear = getRecord(ownedGear, gearId)
    const description = gear ? titleOf(gear) : line.description
    return { gearId, quantity, description, price: getOwnedGearRentalRates(gear).day }
  })
  return shareOut(unitPrice, priced).map(({ gearId, quantity, price, description }) => ({
    ...line,
    id: stableId(`${lineId} ${gearId}`),
    description,
    quantity: quantity * units * days,
    unitPrice: roundMoney(price, priceDecimals),
    gearRef: { kind: 'ownedGear', id: gearId, baseQuantity: quantity * units, days, isCounted: true },
    rentedItem: { lineId, gearId, quantity: quantity * units },
    ...(lineDiscount && { lineDiscount: partOf(lineDiscount, unitPrice && (price * quantity) / unitPrice) }),
  }))
}

/** The lines of an order without what invoices have billed of the same work or gear beside its quote. */
function openLinesOf(quote: Quote, records: BillingRecords): QuoteLineItem[] {
  const { partsOfOrder } = createReader(records)
  const billed = readBilled(records, { isInBooks: true })
  const sold = soldThings(partsOfOrder(quote))
  const there = thereIs(records, [...sold.keys()])
  // Older lines don't say what a day paid.
  const amountOf = (part: Part): number =>
    'sheet' in part ? part.count : Number.isFinite(part.amount) ? part.amount : (there.get(part.key) ?? 0)
  const leftOf = (part: Part): number => {
    const all = amountOf(sold.get(thingOf(part)) ?? part)
    if ('sheet' in part) {
      const { taken, free } = readSoldDays(part, quote, records, billed)
      // Days that are still to come are in no timesheet.
      return Math.max(free, all - taken.length)
    }
    // A project may have more of it than the quote sells.
    return Math.max(there.get(part.key) ?? 0, all) - (billed.get(part.key)?.amount ?? 0)
  }
  const used = new Map<string, number>()
  /** The lines above have their part of it. Older lines of a rental each name all that it lends. */
  const shareOf = (part: Part, { sourceRef, rentedItem }: QuoteLineItem): Share => {
    const thing = thingOf(part)
    const amount = amountOf(part)
    const before = sourceRef?.kind === 'subrental' && !rentedItem ? 0 : (used.get(thing) ?? 0)
    const open = Math.min(amount, Math.max(0, leftOf(part) - before))
    used.set(thing, before + open)
    return { amount, open: amount ? open / amount : 1 }
  }
  return orderedLines(quote).flatMap((line) => {
    const parts = partsOfOrder({ ...quote, lineItems: [line] })
    const shares = parts.map((part) => shareOf(part, line))
    const isMixed = line.gearRef?.kind === 'gearSet' && shares.some(({ open }) => open !== shares[0]?.open)
    if (!isMixed) return restOfLine(line, shares) ?? []
    return thingsOfSet(line, quote, records).flatMap((thing) => {
      const place = parts.findIndex((part) => 'key' in part && part.key.endsWith(`:${thing.gearRef?.id}`))
      return restOfLine(thing, shares.slice(place, place + 1)) ?? []
    })
  })
}

const isSold = ({ kind }: QuoteLineItem): boolean => kind !== 'freetext'

/** Whether an order sells something that no invoice has. */
export const hasOpenLines = (quote: Quote, records: BillingRecords): boolean =>
  openLinesOf(quote, records).some(isSold)

const netOf = (lines: readonly QuoteLineItem[]): number =>
  lines.reduce((sum, line) => sum + lineNet(toInvoiceLine(line)), 0)

/**
 * The order without what was billed beside its quote, such as hours from their timesheet. Of a fixed discount it has the
 * part that belongs to the rest. Nothing where all of the order is open, or none.
 */
export function restOfOrder(quote: Quote, records: BillingRecords): Quote | undefined {
  const ordered = orderedLines(quote)
  const lineItems = openLinesOf(quote, records)
  const whole = netOf(ordered)
  const left = netOf(lineItems)
  if (!lineItems.some(isSold) || left === whole) return undefined
  const { globalDiscount } = quote
  return {
    ...quote,
    lineItems,
    ...(globalDiscount && { globalDiscount: partOf(globalDiscount, left / whole) }),
  }
}
