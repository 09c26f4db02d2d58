import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { exceedsInvoice, finalizeInvoice, isIssued, isTakenBack, readNumber } from '@/data/invoices'
import { drainInvoiceQueue, type InvoiceQueueEntry } from '@/data/invoices/services/invoiceQueue'
import type { DocumentNumber, NumberRegister } from '@/data/invoices/services/numberRegister'
import { sealOf } from '@/data/invoices/services/sealOf'
import { type Invoice, invoices } from '@/data/records/invoices'
import { syncEngine } from '@/data/sync'
import { reportWarn } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { getLoaded, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { findBilledTwice } from './billed'
import { loadBillingRecords } from './billingRecords'
import { businessDay, queueForNumber, reopenInvoice } from './closeInvoice'
import { handInNumbers } from './handInNumbers'
import { loadOrderOf, reopenOrder } from './reopenOrder'

export interface NumberPorts {
  /** Null while nobody is signed in, or no server can be reached. */
  openRegister: () => Promise<NumberRegister | null>
  /** Says from which numbers an invoice gets its own: null is the default company, no prefix means not known yet. */
  seriesOf: (invoice: Invoice) => { companyId?: string | null; prefix?: string }
  /** Told of each invoice that has its number: now its paper can be kept. */
  onIssued?: (id: string) => void
  /** Told of what became a draft again, as another device has credited or billed the same meanwhile. */
  onReturned?: (invoice: Invoice) => void
}

const offline = () => Object.assign(new Error('The register cannot be reached'), { code: 'OFFLINE' })

export async function needRegister({ openRegister }: NumberPorts): Promise<NumberRegister> {
  const register = await openRegister()
  if (!register) throw offline()
  return register
}

/** What an older invoice says of its number. Those of other programs have series of their own. */
function knownNumber(invoice: Invoice, { seriesOf }: NumberPorts): Omit<DocumentNumber, 'seal'> | null {
  const { id, invoiceNumber: number, isCreditNote, finalizedAt, invoiceDate } = invoice
  const parts = readNumber(number)
  if (!isIssued(invoice) || isImportedRecord(invoice) || !number || !parts) return null
  return {
    documentId: id,
    companyId: seriesOf(invoice).companyId ?? '',
    kind: isCreditNote ? 'credit_note' : 'invoice',
    ...parts,
    number,
    corrects: invoice.cancelsInvoiceId ?? invoice.creditsInvoiceId ?? null,
    issuedOn: invoiceDate ?? businessDay(finalizedAt ?? undefined),
  }
}

export const handInInvoiceNumbers = (register: NumberRegister, ports: NumberPorts): Promise<void> =>
  handInNumbers(
    register,
    ['invoice', 'credit_note'],
    getLoaded(invoices).flatMap((invoice) => {
      const number = knownNumber(invoice, ports)
      return number ? { ...number, seal: () => sealOf(invoice) } : []
    }),
  )

/** What numbers of corrections begin with: one person's companies are one to the tax office, so each needs its own. */
const correctionPrefix = (companyId: string | null | undefined, prefix: string): string =>
  companyId && prefix ? `RK-${prefix}` : 'RK'

/** Whether a credit note takes back too much: only now does this device learn what others have credited. */
async function takesBackTooMuch(id: string): Promise<boolean> {
  const creditNote = getRecord(invoices, id)
  if (!creditNote?.isCreditNote || creditNote.numberRequestedAt) return false
  await syncEngine.flushNow()
  const credited = getRecord(invoices, creditNote.creditsInvoiceId ?? '')
  return !!credited && exceedsInvoice(creditNote, credited, getLoaded(invoices))
}

/** Another invoice of the same work that got its number meanwhile, and of which nobody knew at this one. */
async function findBilledMeanwhile(id: string, register: NumberRegister): Promise<Invoice | undefined> {
  const invoice = getRecord(invoices, id)
  if (!invoice || invoice.isCreditNote || invoice.numberRequestedAt) return undefined
  await syncEngine.flushNow()
  const waiting = getRecord(invoices, id)
  const other = waiting && findBilledTwice(waiting, await loadBillingRecords())
  if (!other || waiting.knownTwiceId === other.id) return undefined
  // Another device that has just found a network tells of its number a few seconds after it got it.
  const hasNumber = isIssued(other) || (await register.readSeals([other.id])).has(other.id)
  return hasNumber ? other : undefined
}

async function issueTo(
  { tempId: id, year }: InvoiceQueueEntry,
  register: NumberRegister,
  { seriesOf, onIssued, onReturned }: NumberPorts,
): Promise<void> {
  if (await takesBackTooMuch(id)) {
    await reopenInvoice(id)
    const returned = getRecord(invoices, id)
    if (returned) onReturned?.(returned)
    return
  }
  const other = await findBilledMeanwhile(id, register)
  if (other && (await reopenInvoice(id))) {
    const returned = updateRecord(invoices, id, { knownTwiceId: other.id }, { isAutomatic: true })
    if (returned) onReturned?.(returned)
    return
  }
  const waiting = getRecord(invoices, id)
  if (waiting?.status !== 'pending') return
  const { companyId, prefix } = seriesOf(waiting)
  if (prefix === undefined) throw new Error('The company of this invoice is not on this device yet')
  // From this edit on the invoice may have a number, also if no answer ever comes.
  const asked = updateRecord(
    invoices,
    id,
    (invoice) =>
      invoice.status === 'pending' && !invoice.numberRequestedAt
        ? { ...invoice, numberRequestedAt: nowIso() }
        : invoice,
    { isAutomatic: true },
  )
  if (asked?.status !== 'pending') return
  await whenSaved()
  const { isCreditNote, creditsInvoiceId } = asked
  const { number } = await register.issueNumber({
    documentId: id,
    year,
    companyId,
    seal: await sealOf(asked),
    ...(isCreditNote
      ? { kind: 'credit_note', prefix: correctionPrefix(companyId, prefix), corrects: creditsInvoiceId }
      : { kind: 'invoice', prefix }),
  })
  const finalize = (invoice: Invoice) =>
    invoice.status === 'pending' ? finalizeInvoice(invoice, { invoiceNumber: number }) : invoice
  const credited = creditsInvoiceId ?? ''
  await loadOrderOf(credited)
  inOneStep(() => {
    updateRecord(invoices, id, finalize, { isAutomatic: true })
    const invoice = getRecord(invoices, credited)
    if (invoice && isTakenBack(invoice, getLoaded(invoices))) reopenOrder(credited, { isAutomatic: true })
  })
  await whenSaved()
  onIssued?.(id)
}

const isWaiting = (id: string) => getRecord(invoices, id)?.status === 'pending'

/** Gives the invoices that this device has queued their numbers. */
export function numberQueuedInvoices(ports: NumberPorts) {
  let isRegisterWhole = false
  return drainInvoiceQueue({
    async shouldSkip({ tempId }) {
      await loadRecords(invoices)
      return !isWaiting(tempId)
    },
    async issue(entry) {
      const register = await needRegister(ports)
      if (!isRegisterWhole) await handInInvoiceNumbers(register, ports)
      isRegisterWhole = true
      await issueTo(entry, register, ports)
    },
    onFailure: ({ tempId }, error) =>
      reportWarn({
        message: `Invoice ${tempId} still waits for its number`,
        error,
        source: 'invoiceNumbers',
      }),
  })
}

/** Gives all waiting invoices their numbers, wherever they were finalised. For pages that have the invoices loaded. */
export async function numberWaitingInvoices(ports: NumberPorts) {
  await loadRecords(invoices)
  for (const invoice of getLoaded(invoices)) {
    if (invoice.status === 'pending' && !invoice.deleted) await queueForNumber(invoice)
  }
  return numberQueuedInvoices(ports)
}
