import {
  downloadMailedFile,
  type InvoiceMail,
  listInvoiceMails,
  noteTaken,
} from '@/data/e-invoices/services/eInvoiceInbox'
import { ReceiptError } from '@/data/receipts/services/receiptFiles'
import { expenses } from '@/data/records/expenses'
import { reportInfo } from '@/shared/services/logger'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, loadRecords } from '../records'
import { addSupplierInvoice } from './addSupplierInvoice'

/** Makes drafts of what a mail brought. Each device would make the same ones. */
async function takeMail({ id, files }: InvoiceMail, uid: string): Promise<void> {
  for (const [index, { name, type }] of files.entries()) {
    const expenseId = stableId(`invoice of mail ${id}, file ${index}`)
    if (getRecord(expenses, expenseId)) continue
    const blob = await downloadMailedFile(`${uid}/${id}/${index}`)
    const file = { name, mimeType: type, blob }
    await addSupplierInvoice({ expenseId, uid, file, sourceChannel: 'email' }).catch((error: unknown) => {
      // A signature or a calendar beside the invoice must not keep the mail waiting.
      if (!(error instanceof ReceiptError)) throw error
      reportInfo({ message: 'A mailed file is no receipt', error, source: 'takeInvoiceMails' })
    })
  }
  await noteTaken(id)
}

/** Brings what was forwarded by mail to the expenses. Nothing is booked: people go through the drafts. */
export async function takeInvoiceMails(uid: string): Promise<void> {
  const mails = await listInvoiceMails()
  if (mails.length) await loadRecords(expenses)
  for (const mail of mails) await takeMail(mail, uid)
}
