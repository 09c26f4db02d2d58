import {
  downloadMailedFile,
  type InvoiceMail,
  listInvoiceMails,
  type MailedFile,
  noteTaken,
} from '@/data/e-invoices/services/eInvoiceInbox'
import { notifyMailedFileRefused } from '@/data/notifications/factories'
import { ReceiptError } from '@/data/receipts/services/receiptFiles'
import { expenses } from '@/data/records/expenses'
import { reportInfo } from '@/shared/services/logger'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, loadRecords, updateRecord } from '../records'
import { addSupplierInvoice } from './addSupplierInvoice'

async function makeDraft(
  expenseId: string,
  uid: string,
  path: string,
  { name, type }: MailedFile,
): Promise<void> {
  const blob = await downloadMailedFile(path)
  const file = { name, mimeType: type, blob }
  await addSupplierInvoice({ expenseId, uid, file, sourceChannel: 'email' }).catch((error: unknown) => {
    // A signature or a calendar beside the invoice must not keep the mail waiting.
    if (!(error instanceof ReceiptError)) throw error
    reportInfo({ message: 'A mailed file is no receipt', error, source: 'takeInvoiceMails' })
  })
}

/** Makes drafts of what a mail brought. Each device would make the same ones. */
async function takeMail({ id, files, refused, sender }: InvoiceMail, uid: string): Promise<void> {
  const refusedFiles = refused.map(({ name }) => name)
  let hasDraft = false
  for (const [index, file] of files.entries()) {
    const expenseId = stableId(`invoice of mail ${id}, file ${index}`)
    if (!getRecord(expenses, expenseId)) await makeDraft(expenseId, uid, `${uid}/${id}/${index}`, file)
    const draft = getRecord(expenses, expenseId)
    if (!draft) continue
    hasDraft = true
    if (refused.length && !draft.refusedFiles)
      updateRecord(expenses, expenseId, { refusedFiles }, { isAutomatic: true })
  }
  if (refused.length && !hasDraft) await notifyMailedFileRefused(id, { files: refusedFiles, sender })
  await noteTaken(id)
}

/** Brings what was forwarded by mail to the expenses. Nothing is booked: people go through the drafts. */
export async function takeInvoiceMails(uid: string): Promise<void> {
  const mails = await listInvoiceMails()
  if (mails.length) await loadRecords(expenses)
  for (const mail of mails) await takeMail(mail, uid)
}
