import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import type { Changes } from '@/data/changes'
import {
  applyMarkSent,
  applyPayment,
  isPastDue,
  openAmountOf,
  settleCreditNote,
  settledBy,
  withHistory,
  withRestOnly,
} from '@/data/invoices'
import { notifyInvoicePaid, notifyInvoicePartiallyPaid } from '@/data/notifications/factories'
import { type Invoice, invoices } from '@/data/records/invoices'
import { reportWarn } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { settleReceived } from '../banking'
import {
  getLoaded,
  getRecord,
  inOneStep,
  loadRecords,
  type Step,
  subscribeToChanges,
  updateRecord,
} from '../records'
import { whenSaved } from '../state'
import { businessDay } from './closeInvoice'

type Payment = Parameters<typeof applyPayment>[1]

function tell(before: Invoice, after: Invoice, amount = openAmountOf(before, getLoaded(invoices))): void {
  const { id: invoiceId, invoiceNumber, customerSnapshot, currency = 'EUR', paidAmount, total } = after
  const facts = {
    invoiceId,
    currency,
    invoiceNumber: invoiceNumber ?? '',
    customerName: customerSnapshot?.name ?? '',
  }
  if (after.status === 'paid') {
    void notifyInvoicePaid({ ...facts, amount, source: 'manual' }, { isOwn: true })
  } else void notifyInvoicePartiallyPaid({ ...facts, paidAmount, totalAmount: total }, { isOwn: true })
}

/** Notes a payment that somebody saw on their account, whole or in part. */
export function payInvoice(id: string, payment: Payment, description: string): Changes {
  const before = getRecord(invoices, id)
  const changes = inOneStep(
    () =>
      void updateRecord(
        invoices,
        id,
        (invoice): Invoice => applyPayment(invoice, payment, getLoaded(invoices)),
      ),
    { description },
  )
  const after = getRecord(invoices, id)
  if (before && after) tell(before, after, payment.amount)
  return changes
}

/** Takes a full payment, beside which another device has noted a part, for what that part had left open. */
export const keepRestOnly = (id: string, description: string): Changes =>
  inOneStep(
    () => void updateRecord(invoices, id, (invoice): Invoice => withRestOnly(invoice, getLoaded(invoices))),
    { description },
  )

/**
 * Whether an undo has left a wrong paid sum; nothing else takes anything out of a history. A sum that has lost just the
 * payments that are gone is right: that of an imported invoice holds older ones, too.
 */
function isMiscounted(before?: Invoice, after?: Invoice): boolean {
  if (!before || !after || (after.statusHistory?.length ?? 0) >= (before.statusHistory?.length ?? 0))
    return false
  const { status, paidAmount = 0 } = after
  const lost = roundMoney((before.paidAmount ?? 0) - paidAmount)
  const isOpen = status !== 'paid' && status !== 'partially_paid'
  return (
    lost !== roundMoney(settledBy(before.manualPayments) - settledBy(after.manualPayments)) ||
    (isOpen && paidAmount !== 0)
  )
}

/** Whoever takes a payment back takes back its sum too, in which others may have counted theirs meanwhile. */
async function countOthers({ id: entityId, manualPayments }: Invoice): Promise<void> {
  const pair = { transactionId: '', entityType: 'invoice', entityId } as const
  await settleReceived(manualPayments?.length ? [pair] : [], new Set([entityId]))
}

subscribeToChanges((changes, { received }) => {
  for (const { key, before, after } of received ? [] : changes) {
    if (key === invoices.key && isMiscounted(before as Invoice, after as Invoice)) {
      void countOthers(after as Invoice).catch((error: unknown) =>
        reportWarn({ message: 'Payments were not added up after undo', error, source: 'payments' }),
      )
    }
  }
})

/** What one unit of its currency is worth in euros. Whatever takes the invoice back, takes back as many of them. */
export const setExchangeRate = (id: string, fxRate: number | null, step: Step): Changes =>
  inOneStep(() => {
    const { cancelsInvoiceId: cancelled, creditsInvoiceId: credited } = getRecord(invoices, id) ?? {}
    const first = cancelled || credited || id
    for (const { id: each, cancelsInvoiceId, creditsInvoiceId } of getLoaded(invoices)) {
      if ([each, cancelsInvoiceId, creditsInvoiceId].includes(first)) updateRecord(invoices, each, { fxRate })
    }
  }, step)

export const markInvoiceSent = (id: string, description: string): Changes =>
  inOneStep(() => void updateRecord(invoices, id, (invoice): Invoice => applyMarkSent(invoice, nowIso())), {
    description,
  })

/** Notes that the mail of an invoice has left the server, and resolves once that is kept. */
export async function noteInvoiceMailed(
  id: string,
  mail: { messageId: string; recipients: string[] },
): Promise<void> {
  await loadRecords(invoices)
  updateRecord(invoices, id, (invoice): Invoice => applyMarkSent(invoice, nowIso(), mail), {
    isAutomatic: true,
  })
  await whenSaved()
}

export const settleCredit = (
  id: string,
  settlement: Parameters<typeof settleCreditNote>[1],
  description: string,
): Changes =>
  inOneStep(() => void updateRecord(invoices, id, (note): Invoice => settleCreditNote(note, settlement)), {
    description,
  })

/** What nobody has paid until its day is late from the next one on, by the clocks of the business. */
export async function sweepOverdue(): Promise<void> {
  await loadRecords(invoices)
  const today = businessDay()
  const all = getLoaded(invoices)
  const creditNotes = all.filter(({ isCreditNote }) => isCreditNote)
  // Of an invoice that was credited in full nobody owes anything.
  const isLate = (invoice: Invoice) => isPastDue(invoice, today) && openAmountOf(invoice, creditNotes) > 0
  for (const { id, dueDate } of all.filter(isLate)) {
    // Devices that notice it at different times write the same entry.
    const at = `${toDay(dayNumber(dueDate) + 1)}T00:00:00.000Z`
    const late = (invoice: Invoice): Invoice =>
      withHistory({ ...invoice, status: 'overdue' }, { status: 'overdue', at, channel: 'manual' })
    updateRecord(invoices, id, late, { isAutomatic: true })
  }
}

/** Older versions counted euros for an invoice in another currency as if they were its own, and left a rest of it open. */
export async function countEurosAnew(): Promise<void> {
  const partlyPaid = getLoaded(invoices).filter(({ fxRate, status }) => fxRate && status === 'partially_paid')
  if (partlyPaid.length) await settleReceived([], new Set(partlyPaid.map(({ id }) => id)))
}
