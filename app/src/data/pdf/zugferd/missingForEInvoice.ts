/*
 * Tells which tax numbers an invoice still lacks before it can go out as XML; the tax category
 * decides which are needed, and an empty list means no gap.
 */
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'
import { freeCategoryOf } from './taxes'

export type EInvoiceGap = 'sellerTaxNumber' | 'sellerVatId' | 'buyerVatId'

/** The tax numbers without which no program would accept the XML. The paper alone may still be sent. */
export function missingForEInvoice(invoice: Invoice, seller: PaperSeller = {}): EInvoiceGap[] {
  const { customerSnapshot = {} } = invoice
  const home = seller.countryCode || 'DE'
  const free = freeCategoryOf(invoice, home)
  // A customer without a country counts as being at home.
  const isAbroad = (customerSnapshot.countryCode || home) !== home
  // At home, AE gets by with the plain tax number; across a border it needs the VAT ID.
  const needsVatId = free === 'G' || free === 'K' || (free === 'AE' && isAbroad)
  const needsBuyer = free === 'K' || free === 'AE'
  const hasVatId = !!seller.ustIdNr?.trim()
  return [
    ...(needsVatId && !hasVatId ? (['sellerVatId'] as const) : []),
    ...(!needsVatId && !hasVatId && !seller.steuernummer?.trim() ? (['sellerTaxNumber'] as const) : []),
    ...(needsBuyer && !customerSnapshot.ustIdNr?.trim() ? (['buyerVatId'] as const) : []),
  ]
}
