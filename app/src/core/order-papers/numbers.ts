/*
 * Closes order confirmations and delivery notes and fetches their numbers from the server's
 * register. A paper goes from draft to pending, is saved, and only then is a number asked for and
 * the paper moved to sent. A setting is switched on while this is under way, and finishOrderPapers
 * picks up papers that are still pending. Since a request may be repeated, its seal and year come
 * from what the paper holds and not from the moment of asking.
 */
import { readNumber } from '@/data/invoices'
import {
  applyFinalize,
  canMoveDeliveryNote,
  canMoveOrderConfirmation,
  withOrderTotals,
} from '@/data/order-papers'
import { type DeliveryNote, deliveryNotes } from '@/data/records/deliveryNotes'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import { computeHash } from '@/data/sync/rows/computeHash'
import { setSetting } from '@/shared/services/settings'
import { nowIso } from '@/shared/utils/plain'
import { askCollab } from '../collab/askCollab'
import { companyOf } from '../companies'
import { businessDay, businessYear, handInOnce, waitForNumbers } from '../invoices'
import { getLoaded, getRecord, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { unfinishedMark } from './unfinishedMark'

const apart = { isAutomatic: true }

/** Throws without a connection. Only a server gives numbers, and nothing is closed before one can be asked. */
async function checkConnection(): Promise<void> {
  if (!(await waitForNumbers()))
    throw Object.assign(new Error('The register cannot be reached'), { code: 'OFFLINE' })
}

type OrderPaper = OrderConfirmation | DeliveryNote

type Kind = 'order_confirmation' | 'delivery_note'

/**
 * Status, number and dates are left out, so the seal stays the same between an interrupted request
 * and its repeat. Another field here could change the seals of papers that already have numbers.
 */
const sealOf = ({ customerSnapshot, lineItems, customerReference, notes, currency }: OrderPaper) =>
  computeHash({ customerSnapshot, lineItems, customerReference, notes, currency })

/** The numbers of papers that were closed before, for a register that is new or was restored. */
const handInPapers = (kind: Kind) =>
  handInOnce(kind, async () => {
    await Promise.all([loadRecords(orderConfirmations), loadRecords(deliveryNotes)])
    const numbered: readonly [OrderPaper, string | null | undefined][] =
      kind === 'delivery_note'
        ? getLoaded(deliveryNotes).map((paper) => [paper, paper.deliveryNoteNumber])
        : getLoaded(orderConfirmations).map((paper) => [paper, paper.orderConfirmationNumber])
    // Papers without a number, or with one that readNumber cannot split, are skipped.
    return numbered.flatMap(([paper, number]) => {
      const parts = readNumber(number)
      if (!number || !parts) return []
      const { id: documentId, numberRequestedAt } = paper
      const issuedOn = businessDay(numberRequestedAt ?? undefined)
      const companyId = companyOf(paper)?.id ?? ''
      return {
        documentId,
        companyId,
        kind,
        ...parts,
        number,
        corrects: null,
        issuedOn,
        seal: () => sealOf(paper),
      }
    })
  })

/** Asks for the number of a paper. The same paper gets the same one, however often it is asked for. */
async function askForNumber(kind: Kind, paper: OrderPaper) {
  // The year is that of the closing: a paper closed in mid-December 2026 and numbered in January
  // 2027 still asks for 2026.
  const { id, numberRequestedAt } = paper
  const seal = await sealOf(paper)
  // Older numbers go in first, so the register knows them before it gives the next one.
  await handInPapers(kind)
  const { data } = await askCollab(async (client) =>
    client
      .rpc('issue_order_paper_number', {
        p_kind: kind,
        p_document_id: id,
        p_seal: seal,
        p_company_id: companyOf(paper)?.id ?? null,
        p_year: businessYear(numberRequestedAt ?? undefined),
      })
      .throwOnError(),
  )
  return (data as { number: string }).number
}

async function numberOrderConfirmation(id: string): Promise<void> {
  const waiting = getRecord(orderConfirmations, id)
  // Drafts and numbered papers stop here without a request, which lets finishOrderPapers pass in
  // every loaded paper.
  if (waiting?.status !== 'pending') return
  const orderConfirmationNumber = await askForNumber('order_confirmation', waiting)
  // The paper may have changed while the server answered, so the status is checked again on the
  // current record.
  updateRecord(
    orderConfirmations,
    id,
    (current): OrderConfirmation =>
      current.status === 'pending' && canMoveOrderConfirmation(current.status, 'sent')
        ? { ...current, orderConfirmationNumber, status: 'sent' }
        : current,
    apart,
  )
}

async function numberDeliveryNote(id: string): Promise<void> {
  const waiting = getRecord(deliveryNotes, id)
  if (waiting?.status !== 'pending') return
  const number = await askForNumber('delivery_note', waiting)
  updateRecord(
    deliveryNotes,
    id,
    (current) => (current.status === 'pending' ? applyFinalize(current, number) : current),
    apart,
  )
}

/** Closes a draft and gives it its number. If that is interrupted, the next start goes on. */
export async function finalizeOrderConfirmation(id: string): Promise<void> {
  await checkConnection()
  // Set before the paper changes, so that an interruption at a later step finds the mark already
  // on.
  setSetting(unfinishedMark, true)
  updateRecord(
    orderConfirmations,
    id,
    (draft): OrderConfirmation =>
      canMoveOrderConfirmation(draft.status, 'pending')
        ? {
            ...withOrderTotals(draft),
            status: 'pending',
            issueDate: draft.issueDate ?? businessDay(),
            numberRequestedAt: nowIso(),
          }
        : draft,
    apart,
  )
  // The pending state has to be stored before the request; otherwise a crash could leave a number
  // given to a paper that is still a draft here.
  await whenSaved()
  await numberOrderConfirmation(id)
  // Not reached when a step above throws, so a failure does not clear the mark.
  setSetting(unfinishedMark, false)
}

/**
 * Takes the same steps in the same order as an order confirmation, but closing sets neither totals
 * nor an issue date.
 */
export async function finalizeDeliveryNote(id: string): Promise<void> {
  await checkConnection()
  setSetting(unfinishedMark, true)
  updateRecord(
    deliveryNotes,
    id,
    (draft): DeliveryNote =>
      canMoveDeliveryNote(draft.status, 'pending')
        ? { ...draft, status: 'pending', numberRequestedAt: nowIso() }
        : draft,
    apart,
  )
  await whenSaved()
  await numberDeliveryNote(id)
  setSetting(unfinishedMark, false)
}

/** Gives numbers to papers that were interrupted on their way to one, here or on another device. */
export async function finishOrderPapers(): Promise<void> {
  await Promise.all([loadRecords(orderConfirmations), loadRecords(deliveryNotes)])
  // One paper after the other: the first failure ends the run before the mark is cleared.
  for (const { id } of getLoaded(orderConfirmations)) await numberOrderConfirmation(id)
  for (const { id } of getLoaded(deliveryNotes)) await numberDeliveryNote(id)
  setSetting(unfinishedMark, false)
}
