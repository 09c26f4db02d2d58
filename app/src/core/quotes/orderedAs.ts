import { ordersOf } from '@/data/order-papers'
import { crewAfterLines, isOnQuote } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { getLoaded, getRecord, isLoaded } from '../records'

/** A quote as its customer has ordered it: what was confirmed last. */
export function orderedAs(id: string): Quote | undefined {
  const offer = getRecord(customerQuotes, id)
  return offer && ordersOf([offer], getLoaded(orderConfirmations))[0]
}

/** The same with its people as they were confirmed, for whoever plans the job. Drafts are opened without confirmations. */
export function orderToPlan(id: string): Quote | undefined {
  const offer = getRecord(customerQuotes, id)
  const order = isLoaded(orderConfirmations) ? orderedAs(id) : offer
  if (!offer || !order || order === offer) return offer
  const { crewLines = [], lineItems = [] } = order
  const isLeft = (crew: (typeof crewLines)[number]) => isOnQuote(order, crew) || !isOnQuote(offer, crew)
  return { ...order, crewLines: crewAfterLines(crewLines.filter(isLeft), lineItems) }
}
