import {
  downloadMailedFile,
  type InvoiceMail,
  listInvoiceMails,
  noteTaken,
} from '@/data/e-invoices/services/eInvoiceInbox'
import { expenses } from '@/data/records/expenses'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, loadRecords } from '../records'
import { addSupplierInvoice } from './addSupplierInvoice'

/** Makes drafts of what a mail brought. Each device would make the same ones. */
async function takeMail({ id, files }: InvoiceMail, uid: string): Promise<void> {
  for (const [index, { name, type }] of files.entries()) {
    const expenseId = stableId(`invoice of mail ${id}, file ${index}`)
    if (getRecord(expenses, expenseId)) continue
    const blob = await downloadMailedFile(`${uid}/${id}/${index}`)
    await addSupplierInvoice({ expenseId, uid, file: { name, mimeType: type, blob }, sourceChannel: 'email' })
  }
  await noteTaken(id)
}

/** Brings what was forwarded by mail to the expenses. Nothing is booked: people go through the drafts. */
export async function takeInvoiceMails(uid: string): Promise<void> {
  const mails = await listInvoiceMails()
  if (mails.length) await loadRecords(expenses)
  for (const mail of mails) await takeMail(mail, uid)
}
