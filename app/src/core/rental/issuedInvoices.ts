import { roundMoney } from '@common/money'
import {
  asCancelled,
  buildCancellation,
  lacksAddress,
  type TaxDoubt,
  taxDoubtsOf,
  usualTreatment,
  withTotals,
} from '@/data/invoices'
import type { PdfDocuments } from '@/data/pdf'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { type InvoicePayload, invoicePapers } from '@/data/records/invoicePapers'
import type { Invoice, TaxTreatment } from '@/data/records/invoices'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import {
  billOf,
  type ChangedBill,
  changedSinceInvoice,
  chargedTaxRate,
  issuedInvoiceOf,
  taxedAs,
} from '@/data/rental'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getIssuer, getIssuerOfWork } from '../companies'
import { businessDay, collectInvoicePaper, withLogo } from '../invoices'
import { addRecord, getRecord, inOneStep, loadRecords } from '../records'
import { type NumberedDocument, takeInvoiceNumber } from './numbers'
import { asInvoice, collectSubrentalPaper, paperLanguageOf, prepareDocument } from './papers'
import { updateSubrental } from './subrentals'

type SubrentalPaper = PdfDocuments['subrental']

const apart = { isAutomatic: true }

export interface PaperDoubts {
  /** The sub-rental says something else than its invoice. */
  changed: ChangedBill | null
  /** What the first paper of its kind most likely says wrongly of its tax, and how it is mostly taxed. */
  tax: { doubt: TaxDoubt; usual: TaxTreatment } | null
  /** A new invoice would need the renter's address, which is not there. */
  isWithoutAddress: boolean
  /** Names and places of the renter that the paper has no letters for, such as Chinese ones: they would be missing, too. */
  unprintable: readonly string[]
}

const noDoubts: PaperDoubts = { changed: null, tax: null, isWithoutAddress: false, unprintable: [] }

/** What somebody should decide before a quote or an invoice of a sub-rental is made. */
export async function readPaperDoubts(id: string, document: NumberedDocument): Promise<PaperDoubts> {
  const rental = getRecord(rentalTransactions, id)
  if (!rental) return noDoubts
  const current = withTotals(await asInvoice(rental, document))
  const isFirst = !rental[`${document}_number`]?.trim()
  const issuer = getIssuer(current)
  const [doubt] = isFirst ? taxDoubtsOf(current, issuer, billOf(rental).tax) : []
  const tax = doubt ? { doubt, usual: usualTreatment(current, issuer) } : null
  if (document === 'quote') return { ...noDoubts, tax }
  const changed = changedSinceInvoice(rental, current)
  const { unprintableAmong } = await import('@/data/pdf')
  const { name, street, city } = current.customerSnapshot ?? {}
  const unprintable = unprintableAmong([name, street, city])
  const lacksRenter = lacksAddress(current) || unprintable.length > 0
  return { changed, tax, isWithoutAddress: (isFirst || !!changed) && lacksRenter, unprintable }
}

/** Taxes a sub-rental in another way, for the same price without tax. */
export function taxSubrentalAs(id: string, treatment: TaxTreatment): void {
  const rental = getRecord(rentalTransactions, id)
  if (!rental) return
  const { companyId, start_date: leistungsdatumStart, end_date: leistungsdatumEnd } = rental
  const work = { leistungsdatumStart, leistungsdatumEnd }
  const { taxRate } = companyId ? getIssuer({ ...work, companyId }) : getIssuerOfWork(work)
  updateSubrental(id, taxedAs(rental, treatment, taxRate))
}

/** Keeps an invoice at its sub-rental, and beside it what its paper is made from, as for those in the books. */
function keepIssued(
  { id }: RentalTransaction,
  issued: readonly Invoice[],
  [invoice, sourcePayload]: readonly [Invoice, InvoicePayload],
): void {
  inOneStep(() => {
    if (!getRecord(invoicePapers, invoice.id))
      addRecord(invoicePapers, { id: invoice.id, sourcePayload, isFrozen: true }, apart)
    updateSubrental(id, { issuedInvoices: [...issued, invoice] })
  })
}

/** Every device names the invoice of a sub-rental alike, also one of which only the number was kept. */
const issuedAs = ({ id, invoice_number }: RentalTransaction) => ({
  id: stableId(`invoice ${invoice_number} of ${id}`),
  linkedSubrentalId: id,
})

/** Gives the sub-rental its invoice, or answers the one that it has: that stays word for word as it was issued. */
export async function issueSubrentalInvoice(id: string): Promise<Invoice | undefined> {
  const before = getRecord(rentalTransactions, id)
  const known = before && issuedInvoiceOf(before)
  if (known) return known
  const rental = prepareDocument(id, 'invoice')
  if (!rental) return undefined
  const [source] = await Promise.all([collectSubrentalPaper(rental, 'invoice'), loadRecords(invoicePapers)])
  const { lines, notes, contents } = source
  const invoice = withTotals({ ...source.invoice, ...issuedAs(rental) })
  const paper = await withLogo({ ...contents, subrental: { lines, ...(notes && { notes }) } }, invoice)
  const { issuedInvoices = [] } = getRecord(rentalTransactions, id) ?? {}
  keepIssued(rental, issuedInvoices, [invoice, paper])
  return invoice
}

/** What an issued invoice, or a cancellation, is printed from. */
export async function collectIssuedPaper(invoice: Invoice): Promise<SubrentalPaper> {
  const source = await collectInvoicePaper(invoice)
  const { lines = [], notes } = source.contents.subrental ?? {}
  return { ...source, kind: 'invoice', lines, ...(notes && { notes }) }
}

/** An invoice of which only its number and total are known: its cancellation takes back that sum. */
async function rebuilt(rental: RentalTransaction): Promise<Invoice> {
  const { id, invoice_number: number = '', final_total = 0 } = rental
  const invoice = await asInvoice(rental, 'invoice')
  const taxRate = chargedTaxRate(rental)
  const unitPrice = roundMoney(final_total / (1 + taxRate / 100))
  const description = await inPaperLanguage(paperLanguageOf(rental), (t) =>
    t('invoice.pdf.ofInvoice', 'Invoice {number}', { number }),
  )
  return {
    ...invoice,
    ...issuedAs(rental),
    lineItems: [{ id, position: 1, description, quantity: 1, unit: 'flat', unitPrice, taxRate }],
  }
}

/** Takes back the invoice of a sub-rental by another one. `follow` says, in the same step, what the sub-rental has then. */
async function takeBack(id: string, follow: () => void): Promise<Invoice | undefined> {
  await loadRecords(invoicePapers)
  const rental = getRecord(rentalTransactions, id)
  if (!rental?.invoice_number) return undefined
  const old = issuedInvoiceOf(rental) ?? (await rebuilt(rental))
  const draft = buildCancellation(old, businessDay())
  const { contents, lines, notes } = await collectIssuedPaper(old)
  const { invoiceNumber = '', invoiceDate = null } = old
  const paper = await withLogo(
    {
      ...contents,
      renderedAt: nowIso(),
      corrects: { invoiceNumber: invoiceNumber ?? '', invoiceDate },
      subrental: { lines, ...(notes && { notes }) },
    },
    draft,
  )
  let cancellation: Invoice | undefined
  inOneStep(() => {
    const [cancelled, written] = asCancelled(old, draft, takeInvoiceNumber())
    cancellation = written
    const { issuedInvoices = [] } = getRecord(rentalTransactions, id) ?? {}
    const issued = issuedInvoices.map((invoice) => (invoice.id === old.id ? cancelled : invoice))
    keepIssued(rental, issued, [written, paper])
    follow()
  })
  return cancellation
}

/** Takes back the invoice of a rental that won't happen. Its number stays with the papers, and bills nothing any more. */
export const cancelSubrentalInvoice = (id: string): Promise<Invoice | undefined> =>
  takeBack(id, () => updateSubrental(id, { invoice_number: '' }))

/** Takes an invoice back and writes it anew, as the sub-rental is now. Answers both, each with a number of its own. */
export async function replaceSubrentalInvoice(id: string): Promise<readonly Invoice[]> {
  const cancellation = await takeBack(id, () => prepareDocument(id, 'invoice', { isNew: true }))
  const invoice = cancellation && (await issueSubrentalInvoice(id))
  return [cancellation, invoice].filter((one) => one !== undefined)
}
