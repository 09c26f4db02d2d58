import {
  downloadMailedFile,
  type InvoiceMail,
  listInvoiceMails,
  noteTaken,
} from '@/data/e-invoices/services/eInvoiceInbox'
import { expenses } from '@/data/records/expenses'
import { routeVendorBill } from '@/data/share'
import { stableId } from '@/shared/utils/stableId'
import { getLoaded, getRecord, loadRecords, updateRecords } from '../records'
import { whenSaved } from '../state'
import { readSupplierInvoice } from './readSupplierInvoice'

/** Makes drafts of what a mail brought. Each device would make the same ones. */
async function takeMail({ id, files }: InvoiceMail, uid: string): Promise<void> {
  for (const [index, { name, type }] of files.entries()) {
    const expenseId = stableId(`invoice of mail ${id}, file ${index}`)
    if (getRecord(expenses, expenseId)) continue
    await routeVendorBill({
      ...{ expenseId, currentUid: uid, expenses: getLoaded(expenses) },
      stagedFile: { name, mimeType: type, blob: await downloadMailedFile(`${uid}/${id}/${index}`) },
      readInvoice: readSupplierInvoice('email'),
      async setExpenses(update) {
        updateRecords(expenses, update, { isAutomatic: true })
        await whenSaved()
      },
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
