/*
 * Makes delivery notes out of order confirmations or quotes, and moves them through their
 * statuses. A seed function keeps the lines that hand over things and turns billed quantities into
 * units; the creating function fills such a seed up to a whole draft. The apply functions then
 * take a note from draft to sent, delivered and returned, in that order, and throw when the status
 * table forbids a step. They change no note in place: the caller has to keep the copy that comes
 * back.
 */
import { applySelections, isDecided } from '@common/sales/quotes'
import { unitInName } from '@/data/invoices'
import { daysOfService, gearCountOf, selectionsOf, sellsPeople } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { DeliveryLine, DeliveryNote, DeliveryNoteStatus } from '@/data/records/deliveryNotes'
import type { OrderConfirmation } from '@/data/records/orderConfirmations'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { byNumber } from './orderConfirmation'
import { canMoveDeliveryNote } from './statuses'

type Seed = Partial<DeliveryNote>

interface Moment {
  /** ISO 8601 */
  now?: string
}

/**
 * The number, signature, delivery time and rental fields start empty whatever the seed holds, so a
 * seed taken from an older note does not pass these on. Its status is taken over, though, and is a
 * draft only where the seed has none. An empty userId is kept, while an empty companyId is left
 * out.
 */
export function createDeliveryNote(seed: Seed, { now = nowIso(), id }: Moment & { id?: string } = {}) {
  const { userId, status, customerSnapshot, lineItems, sourceRefs, companyId } = seed
  return {
    id: id ?? generateId(),
    ...(userId !== undefined && { userId }),
    ...(companyId && { companyId }),
    kind: 'deliveryNote',
    deliveryNoteNumber: null,
    status: status ?? 'draft',
    ...(customerSnapshot && { customerSnapshot }),
    lineItems: Array.isArray(lineItems) ? lineItems : [],
    sourceRefs: Array.isArray(sourceRefs) ? sourceRefs : [],
    linkedProjectId: seed.linkedProjectId ?? null,
    linkedOrderConfirmationId: seed.linkedOrderConfirmationId ?? null,
    customerReference: seed.customerReference ?? null,
    deliveredAt: null,
    signedBy: null,
    signatureStoragePath: null,
    rentalCheckOutAt: null,
    rentalCheckInAt: null,
    rentalReturnState: null,
    linkedDamageReportIds: [],
    currency: seed.currency || 'EUR',
    notes: seed.notes ?? null,
    archivedAt: null,
    createdAt: now,
    updatedAt: now,
  } satisfies DeliveryNote
}

/**
 * Empty strings count as missing, so they end up as null just like values of another type.
 */
const textIn = (value: unknown): string | null => (typeof value === 'string' && value ? value : null)

interface SourceLine {
  id?: unknown
  description?: unknown
  quantity?: unknown
  unit?: unknown
  serialNumber?: unknown
  assetTag?: unknown
}

/** Of how many things a gear list knows, by the id of their row: the line that a quote made of it has kept that. */
export type ListedUnits = ReadonlyMap<string, number>
const noneListed: ListedUnits = new Map()

/**
 * Two cameras for three days are billed as six days, and handed over as two cameras. Where a line counts days or hours, and
 * nobody knows of how many things, it is one.
 */
function unitsOf({ id, quantity: given, unit }: SourceLine, days: number | undefined, listed: ListedUnits) {
  const quantity = Number(given)
  // A missing quantity becomes NaN here and gives no units, rather than spreading NaN into the
  // note.
  if (!Number.isFinite(quantity)) return 0
  // Six billed over three days are two units. Rounding up keeps a broken share whole: seven over
  // three days gives three. Without days, or with 0, the unit of the line decides below.
  if (days) return Math.ceil(quantity / days)
  // Five pieces stay five, as their unit names no time. A quantity of 0 also leaves here,
  // otherwise it would turn into one unit at the end.
  if (!quantity || !unitInName(textIn(unit) ?? '')) return quantity
  const units = listed.get(String(id))
  // The gear list's count is used only if it divides the quantity evenly: with two listed, six
  // days give two units, but five days give one.
  return units && quantity % units === 0 ? units : 1
}

/**
 * Ordered and delivered units start out equal, so a new note reads as delivered in full. The line
 * gets an id of its own and keeps that of its source beside it.
 */
function deliveryLine(line: SourceLine, days: number | undefined, listed: ListedUnits): DeliveryLine {
  const units = unitsOf(line, days, listed)
  return {
    id: generateId(),
    sourceLineItemId: textIn(line.id),
    description: textIn(line.description) ?? '',
    orderedQuantity: units,
    actualQuantityDelivered: units,
    substitutionNote: null,
    serialNumber: textIn(line.serialNumber),
    assetTag: textIn(line.assetTag),
  }
}

const customerOf = ({ customerSnapshot }: Pick<Quote, 'customerSnapshot'>) =>
  isRecord(customerSnapshot) ? customerSnapshot : { name: '', email: '', countryCode: 'DE' }

/** Nobody signs for people. The quote that was confirmed knows which lines sell them, and of how many things one counts days. */
export const deliveryNoteSeedFromOrderConfirmation = (
  order: OrderConfirmation,
  userId?: string,
  quote?: Quote,
  listed = noneListed,
): Seed => ({
  userId: userId || order.userId || '',
  customerSnapshot: customerOf(order),
  lineItems: (order.lineItems ?? []).flatMap((line) => {
    // Lines are matched by id. One that has no counterpart in the quote, or comes without a quote,
    // is judged by what it says itself.
    const offered = quote?.lineItems?.find(({ id }) => id === line.id)
    if (sellsPeople(offered ?? line)) return []
    // The gear comes from the quote, but quantity and days of service come from the order, which
    // may have changed since. Without a count, the days that the order line stored when it was
    // made are used, so units can be worked out even if no quote is passed.
    const count = offered && gearCountOf({ ...offered, quantity: line.quantity }, daysOfService(order))
    return deliveryLine(line, count?.days ?? line.days, listed)
  }),
  sourceRefs: [
    { kind: 'orderConfirmation', id: order.id || '', number: textIn(order.orderConfirmationNumber) },
  ],
  linkedProjectId: textIn(order.linkedProjectId),
  customerReference: textIn(order.customerReference),
  linkedOrderConfirmationId: order.id || null,
  currency: order.currency || 'EUR',
  ...(order.companyId && { companyId: order.companyId }),
})

/** A delivery note as the quote gives it; null while a choice of the customer is missing. */
export function deliveryNoteSeedFromQuote(quote: Quote, userId?: string, listed = noneListed): Seed | null {
  const { lineItems = [], companyId } = quote
  const selections = selectionsOf(quote)
  // This has to come before the selections are applied: a note made of open alternatives would
  // list things that the customer may not take.
  if (!isDecided(lineItems, selections)) return null
  return {
    userId: userId || quote.ownerUid || '',
    customerSnapshot: customerOf(quote),
    lineItems: applySelections(lineItems, selections)
      .filter((line) => !sellsPeople(line))
      .map((line) =>
        deliveryLine({ ...line, assetTag: null }, gearCountOf(line, daysOfService(quote))?.days, listed),
      ),
    sourceRefs: [{ kind: 'quote', id: quote.id, number: textIn(quote.quoteNumber) }],
    linkedProjectId: textIn(quote.projectId),
    customerReference: textIn(quote.poNumber),
    linkedOrderConfirmationId: null,
    currency: quote.currency || 'EUR',
    ...(companyId && { companyId }),
  }
}

function checkMove({ status = 'draft' }: DeliveryNote, to: DeliveryNoteStatus): void {
  // A note without a status is treated as a draft. The message names both ends of the move, as in
  // "sent ↛ returned".
  if (!canMoveDeliveryNote(status, to)) throw new Error(`Delivery note: ${status} ↛ ${to}`)
}

/** A delivery note with its number, which is given once. */
export function applyFinalize(
  note: DeliveryNote,
  issued: string,
  { now = nowIso() }: Moment = {},
): DeliveryNote {
  if (!isRecord(note)) throw new Error('applyFinalize: a valid DeliveryNote is required.')
  const deliveryNoteNumber = typeof issued === 'string' ? issued.trim() : ''
  if (!deliveryNoteNumber) throw new Error('applyFinalize: a non-empty deliveryNoteNumber is required.')
  // Checked before the status, so that finalizing twice is reported with the number the note
  // already has and not as a forbidden move.
  if (note.deliveryNoteNumber)
    throw new Error(`applyFinalize: LS ${note.id} already finalized as ${note.deliveryNoteNumber}.`)
  // A draft becomes sent in one call, but both steps are asked for: draft to pending, then pending
  // to sent. A pending note skips the first, since the table lists no move from pending to itself.
  if (note.status !== 'pending') checkMove(note, 'pending')
  checkMove({ ...note, status: 'pending' }, 'sent')
  return { ...note, deliveryNoteNumber, status: 'sent', updatedAt: now }
}

export function applyMarkDelivered(note: DeliveryNote, { now = nowIso() }: Moment = {}): DeliveryNote {
  checkMove(note, 'delivered')
  return { ...note, status: 'delivered', deliveredAt: now, updatedAt: now }
}

interface Return extends Moment {
  rentalCheckInAt?: string
  rentalReturnState?: readonly unknown[]
}

export function applyMarkReturned(
  note: DeliveryNote,
  { now = nowIso(), rentalCheckInAt, rentalReturnState }: Return = {},
): DeliveryNote {
  if (!isRecord(note)) throw new Error('applyMarkReturned: a valid DeliveryNote is required.')
  checkMove(note, 'returned')
  // The check-in time falls back to the moment of the call. A return state that is not an array
  // leaves the one already on the note, or null.
  return {
    ...note,
    status: 'returned',
    rentalCheckInAt: rentalCheckInAt ?? now,
    rentalReturnState: Array.isArray(rentalReturnState)
      ? rentalReturnState
      : (note.rentalReturnState ?? null),
    updatedAt: now,
  }
}

/** Delivery notes without a number first, then the newest number. */
export const sortDeliveryNotes = (notes: readonly DeliveryNote[]): DeliveryNote[] =>
  byNumber(notes, ({ deliveryNoteNumber }) => deliveryNoteNumber)
