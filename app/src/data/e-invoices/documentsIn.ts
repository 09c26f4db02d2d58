/*
 * Flattens the readings of one file into a single list of invoices, passes over readings with a
 * fault, and drops repeats by number, seller and total.
 */
import type { EInvoiceDocument } from './eInvoiceDocument'
import type { readXml } from './readFile'
import { isSameAmount } from './validateEn16931'

export const isSameInvoice = (one: EInvoiceDocument, other: EInvoiceDocument) =>
  one.invoiceNumber === other.invoiceNumber &&
  (one.seller.vatId ?? one.seller.name) === (other.seller.vatId ?? other.seller.name) &&
  isSameAmount(one.grandTotal, other.grandTotal)

/** All invoices of a file, each once: some PDFs hold one in two formats. */
export function documentsIn(readings: readonly ReturnType<typeof readXml>[]): EInvoiceDocument[] {
  const all = readings.flatMap((reading) =>
    'fault' in reading ? [] : [reading.document, ...(reading.others ?? [])],
  )
  // An invoice stays only where it is its own first match, so the earliest copy wins and the order
  // holds.
  return all.filter((one, index) => all.findIndex((other) => isSameInvoice(other, one)) === index)
}
