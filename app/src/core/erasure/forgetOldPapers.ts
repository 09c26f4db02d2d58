import { dropQuotePapers } from '@/core/quotes'
import { getLoaded, getRecord, removeRecord, updateRecord } from '@/core/records'
import { dropSubrentalFiles } from '@/core/rental'
import { getCurrentUid } from '@/data/auth'
import { removeCloudFile } from '@/data/cloud-storage/mirroredFiles'
import { erasedCustomer, erasedMark, type NamedPaper } from '@/data/erasure'
import { dropFirstPaper } from '@/data/invoices/services/firstPapers'
import { receiptPathOf } from '@/data/receipts/receiptPaths'
import { receiptBucket } from '@/data/receipts/services/cloudReceipts'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { contracts } from '@/data/records/contracts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { deliveryNotes } from '@/data/records/deliveryNotes'
import { type Expense, expenses } from '@/data/records/expenses'
import { permitRemoval } from '@/data/records/guards/removalPermits'
import { invoicePapers } from '@/data/records/invoicePapers'
import { type CustomerSnapshot, invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { receiptTexts } from '@/data/records/receiptTexts'
import { type DeliveryReturnNote, rentalTransactions } from '@/data/records/rentalTransactions'
import { deletePrivateFile } from '@/shared/services/privateFiles'

const apart = { isAutomatic: true }

const withoutReceipt = (expense: Expense): Expense => ({
  ...expense,
  vendor: erasedMark(),
  vendorAddress: undefined,
  vendorContactId: undefined,
  ocrText: undefined,
  ocrExtractedFields: undefined,
  attachmentUrl: undefined,
  attachmentBlobKey: undefined,
  attachmentMimeType: undefined,
  attachmentBytes: undefined,
  attachmentSha256: undefined,
})

const withoutCustomer = <Paper extends { customerSnapshot?: CustomerSnapshot }>(paper: Paper): Paper => ({
  ...paper,
  customerSnapshot: erasedCustomer(paper.customerSnapshot),
})

/** What was handed over stays, with its day. Who signed for it goes, and so do scans of signed paper. */
function withoutSigner<Note extends DeliveryReturnNote>(note: Note): Note {
  const left = { ...note }
  delete left.signatureData
  delete left.documents
  const { coveredFacts } = note
  if (coveredFacts) {
    const { renter_address, renter_reference, pickup_person, return_person } = emptyRenter
    const nobody = {
      renter_name: erasedMark(),
      renter_address,
      renter_reference,
      pickup_person,
      return_person,
    }
    left.coveredFacts = { ...coveredFacts, ...nobody }
  }
  return left
}

function forgetPaper({ kind, id }: NamedPaper): void {
  switch (kind) {
    case 'invoice':
      updateRecord(invoices, id, (invoice) => ({ ...withoutCustomer(invoice), pdfFileId: null }), apart)
      // It holds the letter to the customer. The paper is made from the invoice again.
      permitRemoval(invoicePapers.key, [id])
      removeRecord(invoicePapers, id, apart)
      return
    case 'quote':
      updateRecord(
        customerQuotes,
        id,
        (quote) => ({
          ...withoutCustomer(quote),
          signatureEnvelope: null,
          publicToken: null,
          sentPaper: null,
          signedPaper: null,
        }),
        apart,
      )
      return
    case 'orderConfirmation':
      updateRecord(orderConfirmations, id, withoutCustomer, apart)
      return
    case 'deliveryNote':
      updateRecord(deliveryNotes, id, (note) => ({ ...withoutCustomer(note), signedBy: null }), apart)
      return
    case 'receipt':
      updateRecord(expenses, id, withoutReceipt, apart)
      removeRecord(receiptTexts, id, apart)
      return
    case 'subRental': {
      const rental = getRecord(rentalTransactions, id)
      const { issuedInvoices = [], deliveryNote, returnNote, deliveryNotes, returnNotes } = rental ?? {}
      const issued = issuedInvoices.map((invoice) => invoice.id)
      permitRemoval(invoicePapers.key, issued)
      for (const paper of issued) removeRecord(invoicePapers, paper, apart)
      updateRecord(
        rentalTransactions,
        id,
        {
          ...emptyRenter,
          renter_name: erasedMark(),
          renter_signature: undefined,
          documentThumbnails: undefined,
          ...(deliveryNote && { deliveryNote: withoutSigner(deliveryNote) }),
          ...(returnNote && { returnNote: withoutSigner(returnNote) }),
          ...(deliveryNotes && { deliveryNotes: deliveryNotes.map(withoutSigner) }),
          ...(returnNotes && { returnNotes: returnNotes.map(withoutSigner) }),
          ...(issued.length && { issuedInvoices: issuedInvoices.map(withoutCustomer) }),
        },
        apart,
      )
      return
    }
    case 'contract':
      // A contract without one of its two sides says nothing any more.
      removeRecord(contracts, id, apart)
      return
  }
}

/** What a sub-rental says of whoever rents. */
export const emptyRenter = {
  contact_id: null,
  renter_name: '',
  renter_email: '',
  renter_contact: '',
  renter_address: '',
  renter_vat_id: '',
  renter_reference: '',
  pickup_person: null,
  return_person: null,
}

/** Takes the person out of papers for which the law no longer asks; sums, numbers and tax stay. One step, with the bank lines. */
export function forgetOldPapers(papers: readonly NamedPaper[]): void {
  const ids = new Set(papers.map(({ id }) => id))
  for (const paper of papers) forgetPaper(paper)
  for (const { transactionId, entityId } of getLoaded(bankTransactionLinks)) {
    if (!ids.has(entityId)) continue
    const nobody = {
      counterparty: erasedMark(),
      counterpartyIban: null,
      purposeText: null,
      sourceText: undefined,
    }
    updateRecord(bankTransactions, transactionId, nobody, apart)
  }
}

/**
 * Files of papers that are about to forget somebody: call it before, as the papers name them. The contract behind a
 * standing expense serves all of its years, and goes with the last.
 */
export async function dropOldFiles(papers: readonly NamedPaper[]): Promise<void> {
  const uid = getCurrentUid()
  const old = new Set(papers.map(({ id }) => id))
  const newer = getLoaded(expenses).filter(({ id }) => !old.has(id))
  const needed = new Set(newer.map(({ attachmentUrl }) => receiptPathOf(attachmentUrl)))
  for (const { kind, id } of papers) {
    if (kind === 'invoice' && getRecord(invoices, id)?.pdfFileId) await dropFirstPaper(id)
    if (kind === 'quote') await dropQuotePapers({ id })
    const rental = kind === 'subRental' && getRecord(rentalTransactions, id)
    if (rental) await dropSubrentalFiles(rental)
    const path = kind === 'receipt' && receiptPathOf(getRecord(expenses, id)?.attachmentUrl)
    if (!path || needed.has(path)) continue
    await deletePrivateFile(path)
    if (uid) await removeCloudFile(receiptBucket, `${uid}/${path.split('/').at(-1)}`)
  }
}
