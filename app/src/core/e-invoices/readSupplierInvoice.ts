import type { ShareHandles } from '@/data/share'
import { getIssuer } from '../companies'

/** Reads a supplier's invoice that comes from outside the application. The reader is loaded with the first one. */
export const readSupplierInvoice =
  (sourceChannel: string): NonNullable<ShareHandles['readInvoice']> =>
  async (bytes, options) => {
    const { parseEInvoiceToExpense } = await import('@/data/e-invoices')
    const ownVatId = getIssuer().ustIdNr ?? undefined
    return parseEInvoiceToExpense(bytes, { ...options, sourceChannel, ownVatId })
  }
