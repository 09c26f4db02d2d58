/*
 * Takes a file from raw input to invoices or to one fault: readFile extracts the XML texts,
 * readXml parses each, and documentsIn gathers the documents, of which the first leads.
 */
import { documentsIn } from './documentsIn'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { type FileInput, readFile, readXml, type XmlFault } from './readFile'

export type EInvoiceFault = 'no-input' | 'no-embedded-xml' | XmlFault

/** All that an electronic invoice says, and the others in the same file, or why a file is none. */
export async function readEInvoice(
  input: FileInput | null | undefined,
  mimeType?: string,
): Promise<{ document: EInvoiceDocument; others: readonly EInvoiceDocument[] } | { fault: EInvoiceFault }> {
  const file = await readFile(input, mimeType)
  if (file.kind === 'xml') {
    const first = readXml(file.xml)
    const [document, ...others] = documentsIn([first, ...(file.others ?? []).map(readXml)])
    if (document) return { document, others }
    // Only the first text explains the failure; faults of the others go unreported.
    return { fault: 'fault' in first ? first.fault : 'parse-failed' }
  }
  // Images and unknown content aren't listed here and fall through to 'not-an-e-invoice'.
  const faults = { empty: 'no-input', pdf: 'no-embedded-xml', tooLong: 'parse-failed' } as const
  return { fault: file.kind in faults ? faults[file.kind as keyof typeof faults] : 'not-an-e-invoice' }
}
