import { roundMoney } from '@common/money'
import { discountedNets } from '@common/sales/totals'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { deepClone } from '@/shared/utils/plain'
import { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
import { isIssued } from './statuses'

/** What of a line can still be credited. */
export interface CreditableLine {
  line: InvoiceLineItem
  quantity: number
  /** The net amount after all discounts. */
  net: number
  /** A sum was taken back of it: what is left is no number of pieces that anybody would know. */
  isInSums?: boolean
}

/** How much of a line is taken back: so many pieces, or a net sum. */
export type Credited = number | { sum: number }

/**
 * A sum is taken back as one piece with that price, whatever the quantity of its line. It has a link of its own: who
 * counted its piece as one of the line would take all of a flat sum for credited.
 */
const linkOfSum = 'invoiceLineSum'

const creditedIn = (line: InvoiceLineItem, credits: readonly InvoiceLineItem[]) => {
  const partsBy = (kind: string) =>
    credits.filter(({ sourceRef }) => sourceRef?.kind === kind && sourceRef.id === line.id)
  const sum = (amounts: (number | undefined)[]) => amounts.reduce<number>((all, one) => all + (one ?? 0), 0)
  const netOf = (parts: readonly InvoiceLineItem[]) => sum(parts.map(({ lineNet }) => lineNet))
  const pieces = partsBy('invoiceLine')
  return {
    quantity: sum(pieces.map(({ quantity }) => quantity)),
    ofPieces: netOf(pieces),
    ofSums: netOf(partsBy(linkOfSum)),
  }
}

const creditsOf = (invoice: Invoice, invoices: readonly Invoice[], exceptId?: string): Invoice[] =>
  invoices.filter(
    ({ id, isCreditNote, creditsInvoiceId, deleted, status }) =>
      isCreditNote &&
      creditsInvoiceId === invoice.id &&
      id !== exceptId &&
      !deleted &&
      status !== 'cancelled',
  )

/** The lines of an invoice less what other credit notes have of them, drafts included. */
export function creditableLines(
  invoice: Invoice,
  invoices: readonly Invoice[],
  exceptId?: string,
): CreditableLine[] {
  const { lineItems = [] } = invoice
  const credits = creditsOf(invoice, invoices, exceptId).flatMap((note) => note.lineItems ?? [])
  const nets = discountedNets(invoice)
  return lineItems.map((line, index) => {
    const whole = nets[index] ?? 0
    const { quantity, ofPieces, ofSums } = creditedIn(line, credits)
    const net = roundMoney(whole + ofPieces + ofSums)
    const inSums = whole && ofSums ? ((line.quantity ?? 0) * -ofSums) / whole : 0
    const isUsedUp = ofSums !== 0 && net === 0
    return {
      line,
      quantity: isUsedUp ? 0 : Math.max(0, roundMoney((line.quantity ?? 0) - quantity - inSums, 6)),
      net,
      ...(ofSums && { isInSums: true }),
    }
  })
}

/** Whether issued credit notes have taken back all of an invoice: then it bills nothing. */
export function isTakenBack(invoice: Invoice, invoices: readonly Invoice[]): boolean {
  const notes = invoices.filter((note) => note.creditsInvoiceId === invoice.id && isIssued(note))
  return notes.length > 0 && creditableLines(invoice, notes).every(({ quantity }) => !quantity)
}

/** A price whose product with the quantity is exactly that amount. */
const priceOf = (net: number, quantity: number): number => {
  const readable = roundMoney(net / quantity, 4)
  return roundMoney(readable * quantity) === net ? readable : net / quantity
}

/** The net amount that is taken back of a line: never more than is left, nor on the other side of 0. */
export function creditedNet({ quantity: most, net }: CreditableLine, credited: Credited = 0): number {
  if (typeof credited === 'object')
    return Math.sign(net) * Math.min(Math.abs(net), Math.abs(roundMoney(credited.sum)))
  return credited >= most ? net : roundMoney((net * credited) / most)
}

/** The lines that take back so much of each, by the id of the line. What is left of one takes its last cent along. */
export function creditLines(
  left: readonly CreditableLine[],
  chosen: ReadonlyMap<string, Credited>,
): InvoiceLineItem[] {
  return left.flatMap((place): InvoiceLineItem[] => {
    const { line, quantity: most, net, isInSums } = place
    const credited = chosen.get(line.id) ?? 0
    const isSum = typeof credited === 'object'
    const amount = creditedNet(place, credited)
    const asSum = isInSums || (isSum && amount !== net)
    const quantity = asSum ? 1 : isSum ? most : Math.min(most, credited)
    if (most <= 0 || quantity <= 0 || (asSum && !amount)) return []
    const { description, unit, taxRate, linkedProjectId } = line
    return [
      {
        description,
        unit: asSum ? 'flat' : unit,
        taxRate,
        quantity,
        id: generateId(),
        kind: 'source',
        sourceRef: { kind: asSum ? linkOfSum : 'invoiceLine', id: line.id },
        ...(linkedProjectId && { linkedProjectId }),
        manualOverride: false,
        unitPrice: 0 - priceOf(amount, quantity),
        lineNet: 0 - amount,
      },
    ]
  })
}

/** What of each line a credit note takes back, as it was chosen. */
export const creditedOf = (creditNote: Invoice | undefined): ReadonlyMap<string, Credited> =>
  new Map(
    creditNote?.lineItems?.flatMap(({ sourceRef, quantity = 0, lineNet = 0 }): [string, Credited][] =>
      sourceRef ? [[sourceRef.id, sourceRef.kind === linkOfSum ? { sum: 0 - lineNet } : quantity]] : [],
    ),
  )

/**
 * A draft that corrects a part of an invoice, or all that is left of it. Whoever kept a discount for paying early gets back
 * no more than they have paid: `keptPercent` is that discount.
 */
export function buildCreditNote(
  invoice: Invoice,
  lineItems: readonly InvoiceLineItem[],
  invoiceDate: string,
  keptPercent = 0,
): WholeInvoice {
  const { ownerUid, companyId, currency, taxTreatment = 'standard', intraCommunityKind } = invoice
  const { linkedProjectId, linkedSubrentalId, linkedTimesheetId, linkedSourceNameSnapshot } = invoice
  return withTotals({
    ...buildInvoiceRecord({
      ownerUid,
      companyId,
      currency,
      paymentTermsPreset: 'due_on_receipt',
      linkedProjectId,
      linkedSubrentalId,
      linkedTimesheetId,
      linkedSourceNameSnapshot,
      customerSnapshot: deepClone(invoice.customerSnapshot),
      invoicePayload: {
        invoice_date: invoiceDate,
        start_date: invoice.leistungsdatumStart ?? null,
        end_date: invoice.leistungsdatumEnd ?? null,
        tax_treatment: taxTreatment,
        ...(intraCommunityKind && { intra_community_kind: intraCommunityKind }),
      },
    }),
    customerReference: invoice.customerReference ?? null,
    ...(invoice.fxRate && { fxRate: invoice.fxRate }),
    ...(keptPercent && { globalDiscount: { type: 'percent' as const, value: keptPercent } }),
    lineItems: lineItems.map((line, index) => ({ ...line, position: index + 1 })),
    isCreditNote: true,
    creditsInvoiceId: invoice.id,
  })
}

/** Whether a credit note takes back more than other ones, or a cancellation, have left of its invoice. */
export function exceedsInvoice(creditNote: Invoice, invoice: Invoice, invoices: readonly Invoice[]): boolean {
  if (invoice.status === 'cancelled') return true
  const isAhead = ({ status = 'draft' }: Invoice) => status !== 'draft'
  const left = creditableLines(invoice, invoices.filter(isAhead), creditNote.id)
  return (creditNote.lineItems ?? []).some((credit) => {
    const place = left.find(({ line }) => line.id === credit.sourceRef?.id)
    if (!place) return true
    if (credit.sourceRef?.kind === linkOfSum) return Math.abs(credit.lineNet ?? 0) > Math.abs(place.net)
    if ((credit.quantity ?? 0) > place.quantity) return true
    return roundMoney(place.net + (credit.lineNet ?? 0)) * place.net < 0
  })
}
