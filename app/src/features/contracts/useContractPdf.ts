/*
 * Exports a contract as a PDF. `collectContract` gathers the text and both signatures, and
 * `exportContractPdf` hands the result to the shared export together with a file name and the
 * contract's language.
 */
import { loadContractText } from '@/data/contracts'
import type { PdfDocuments } from '@/data/pdf'
import type { ContractSignature } from '@/data/records/contracts'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDateTime, toIsoDay } from '@/shared/utils/dates'
import { printableSignature } from '@/shared/utils/signatureImage'
import type { PrintedContract } from './ContractPaper'

/** What the paper of a contract shows, in the contract's own language. */
export async function collectContract(contract: PrintedContract): Promise<PdfDocuments['contract']> {
  const { formData } = contract
  // A party that hasn't signed still gets its line: the name from the form, without image, date or
  // mark. Once signed, the name given with the signature goes first.
  const line = async (name: string, signature: ContractSignature | null | undefined) => ({
    name: signature?.name || name,
    image: signature?.image && (await printableSignature(signature.image)),
    signedAt: signature ? formatDateTime(signature.signedAt) : undefined,
    mark: signature?.contentHash.slice(0, 12),
  })
  return {
    ...(await loadContractText(contract)),
    signatures: await Promise.all([
      line(formData.producer.name, contract.signatureProducer),
      line(formData.contractor.name, contract.signatureContractor),
    ]),
  }
}

/** Hands over a contract as a PDF. */
export function useContractPdf() {
  const { progress, exportPdf } = useDocumentExport()
  return {
    isExporting: progress !== null,
    async exportContractPdf(contract: PrintedContract) {
      // Everything but ASCII letters, digits, "_" and "-" becomes an underscore: "Müller & Co"
      // gives "M_ller___Co". Only an empty name leads to "Draft".
      const name = contract.formData.contractor.name.replace(/[^\w-]/g, '_') || 'Draft'
      await exportPdf('contract', await collectContract(contract), `Contract_${name}_${toIsoDay()}`, {
        language: contract.language,
      })
    },
  }
}
