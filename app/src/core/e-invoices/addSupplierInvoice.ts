import type { EInvoiceDocument } from '@/data/e-invoices'
import { expenses } from '@/data/records/expenses'
import { routeVendorBill } from '@/data/share'
import { getLoaded, loadRecords, updateRecord, updateRecords } from '../records'
import { whenSaved } from '../state'
import { readSupplierInvoice } from './readSupplierInvoice'

interface SupplierInvoice {
  expenseId: string
  uid: string
  file: { name: string; mimeType: string; blob: Blob }
  /** How the invoice came, such as "email". */
  sourceChannel: string
  /** The company whose expense it is; without one, the default company. */
  companyId?: string | null
  /** Which invoices of the file are the supplier's; without it all. */
  isWanted?: (document: EInvoiceDocument) => boolean
}

/** Brings a supplier's file to the expenses, as a draft that people go through. */
export async function addSupplierInvoice(invoice: SupplierInvoice): Promise<void> {
  const { expenseId, uid: currentUid, file: stagedFile, sourceChannel, companyId, isWanted } = invoice
  await loadRecords(expenses)
  const { furtherIds = [] } = await routeVendorBill({
    expenseId,
    currentUid,
    stagedFile,
    expenses: getLoaded(expenses),
    readInvoice: readSupplierInvoice(sourceChannel, isWanted),
    async setExpenses(update) {
      updateRecords(expenses, update, { isAutomatic: true })
      await whenSaved()
    },
  })
  if (!companyId) return
  for (const id of [expenseId, ...furtherIds])
    updateRecord(expenses, id, { companyId }, { isAutomatic: true })
}
