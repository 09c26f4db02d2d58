/*
 * Turns an accepted quote into an order confirmation, and an order or a quote into a delivery
 * note. confirmOrder writes the order and the quote's event in one step. deliverOrder joins the
 * order or quote with the quantities of the project's gear list into a seed, and adds a note from
 * it. The lookups go through getLoaded, so quotes and order confirmations are expected to be
 * loaded before.
 */
import { getCurrentUid } from '@/data/auth'
import {
  applyMarkDelivered,
  applyMarkReturned,
  createDeliveryNote,
  deliveryNoteSeedFromOrderConfirmation,
  deliveryNoteSeedFromQuote,
  type ListedUnits,
  orderConfirmationOf,
} from '@/data/order-papers'
import { nextIdOf, quoteIdOf, withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type DeliveryLine, type DeliveryNote, deliveryNotes } from '@/data/records/deliveryNotes'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import { nowIso } from '@/shared/utils/plain'
import { findProject } from '../projects'
import { withDaysOfJob } from '../quotes/daysOfOrder'
import { addRecord, getLoaded, inOneStep, updateRecord } from '../records'

const apart = { isAutomatic: true }
/**
 * Such orders no longer hold, so a quote that has no others can be confirmed anew.
 */
const isOver = ({ status }: OrderConfirmation) => status === 'cancelled' || status === 'superseded'

/** The order confirmation that holds for a quote, if there is one. */
const confirmationOf = ({ id }: Quote): OrderConfirmation | undefined =>
  getLoaded(orderConfirmations).find((order) => !isOver(order) && quoteIdOf(order) === id)

/** Confirms an accepted quote, once: whoever asks again gets the same one. Null while a choice is missing. */
export function confirmOrder(quote: Quote): OrderConfirmation | null {
  // Comes before the check of the status, so an existing order is returned even when the quote is
  // no longer accepted.
  const present = confirmationOf(quote)
  if (present) return present
  const contents = quote.status === 'accepted' ? orderConfirmationOf(withDaysOfJob(quote)) : null
  if (!contents) return null
  // The order and the event in the quote share this id.
  const id = nextIdOf(quote, 'order_confirmed')
  const now = nowIso()
  const userId = getCurrentUid() ?? ''
  // Filled inside the step below, so the callback has to run before inOneStep returns; otherwise
  // null would go out although an order was made.
  let order: OrderConfirmation | null = null
  inOneStep(() => {
    order = addRecord(orderConfirmations, { ...contents, id, userId, createdAt: now, updatedAt: now }, apart)
    const event = { id, at: now, action: 'order_confirmed', byUid: userId }
    updateRecord(customerQuotes, quote.id, (current) => withQuoteEvent(current, event), apart)
  }, apart)
  return order
}

function confirmedOrderOf(quote: Quote): OrderConfirmation | undefined {
  const order = confirmationOf(quote)
  // A draft confirms nothing.
  return order?.status === 'draft' || order?.status === 'pending' ? undefined : order
}

const quoteOf = (order: OrderConfirmation): Quote | undefined =>
  getLoaded(customerQuotes).find(({ id }) => id === quoteIdOf(order))

/**
 * Maps the id of each gear item to its quantity. Temporary gear comes after the categories, so its
 * entry wins where an id is repeated. Without a quote or project the map is empty.
 */
function listedUnitsOf(quote: Quote | undefined): ListedUnits {
  const { categories = [], temporaryGear = [] } = findProject(quote?.projectId ?? '') ?? {}
  const items = [...categories, ...temporaryGear].flatMap((each) => each.items)
  return new Map(items.map(({ id, quantity }) => [id, quantity]))
}

/** A delivery note may be one of several. Null while a choice is missing. */
export function deliverOrder(source: { order: OrderConfirmation } | { quote: Quote }): DeliveryNote | null {
  const uid = getCurrentUid() ?? ''
  const quote = 'quote' in source ? source.quote : quoteOf(source.order)
  // What was confirmed goes out, whoever begins at the quote.
  const order = 'order' in source ? source.order : confirmedOrderOf(source.quote)
  const listed = listedUnitsOf(quote)
  // A given order counts as it is, even a draft, while one found through the quote must be past
  // draft and pending. Without an order the quote itself gives the lines; without either, nothing
  // is added.
  const seed = order
    ? deliveryNoteSeedFromOrderConfirmation(order, uid, quote, listed)
    : quote && deliveryNoteSeedFromQuote(quote, uid, listed)
  return seed ? addRecord(deliveryNotes, createDeliveryNote(seed), apart) : null
}

/** What really goes out, as long as nobody has signed for it. */
export const setDeliveredLines = (id: string, lineItems: DeliveryLine[]): void =>
  void updateRecord(
    deliveryNotes,
    id,
    (note): DeliveryNote => ((note.status ?? 'draft') === 'draft' ? { ...note, lineItems } : note),
    apart,
  )

export const markDelivered = (id: string): void =>
  void updateRecord(deliveryNotes, id, (note) => applyMarkDelivered(note), apart)

export const markReturned = (id: string): void =>
  void updateRecord(deliveryNotes, id, (note) => applyMarkReturned(note), apart)
