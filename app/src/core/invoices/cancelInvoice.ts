import { asCancelled, buildCancellation, isIssued, whyNotCancellable } from '@/data/invoices'
import { sealOf } from '@/data/invoices/services/sealOf'
import { type Invoice, invoices } from '@/data/records/invoices'
import { addRecord, getLoaded, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { businessDay } from './closeInvoice'
import { handInInvoiceNumbers, type NumberPorts, needRegister } from './invoiceNumbers'
import { loadOrderOf, reopenOrder } from './reopenOrder'

/**
 * Takes an invoice back by another one. Answers that one's number, or why it can't be. The register says which day it has,
 * so a second device, or one whose answer was lost, writes the same.
 */
export async function cancelInvoice(
  id: string,
  ports: NumberPorts,
  sessionId?: string,
): Promise<{ number: string } | { refusal: 'status' | 'credited' | 'deducted' }> {
  await loadRecords(invoices)
  const original = getRecord(invoices, id)
  const refusal = original ? whyNotCancellable(original, getLoaded(invoices)) : 'status'
  if (!original || refusal) return { refusal: refusal ?? 'status' }
  return { number: await writeCancellation(original, ports, sessionId) }
}

async function writeCancellation(original: Invoice, ports: NumberPorts, sessionId?: string): Promise<string> {
  const { id } = original
  const register = await needRegister(ports)
  await handInInvoiceNumbers(register, ports)
  const planned = buildCancellation(original, businessDay())
  const { number, date } = await register.cancelInvoice({
    originalId: id,
    documentId: planned.id,
    seal: await sealOf(planned),
    date: planned.invoiceDate ?? '',
    sessionId,
  })
  await loadOrderOf(id)
  inOneStep(() => {
    const current = getRecord(invoices, id)
    if (!current || current.status === 'cancelled') return // Another device was here meanwhile.
    const [cancelled, cancellation] = asCancelled(current, buildCancellation(original, date), number)
    updateRecord(invoices, id, cancelled, { isAutomatic: true })
    reopenOrder(id, { isAutomatic: true })
    if (!getRecord(invoices, planned.id)) addRecord(invoices, cancellation, { isAutomatic: true })
  })
  await whenSaved()
  ports.onIssued?.(planned.id)
  return number
}

/**
 * A device got the number of a cancellation and died before it wrote that: any other one finishes it, also where a part was
 * paid meanwhile.
 */
export async function finishCancellations(ports: NumberPorts): Promise<void> {
  const register = await needRegister(ports)
  await loadRecords(invoices)
  for (const id of await register.listCancelled()) {
    const original = getRecord(invoices, id)
    // An invoice that waits here for its number gets that first.
    if (original && isIssued(original) && original.status !== 'cancelled')
      await writeCancellation(original, ports)
  }
}
