import { loadClauses, loadPaperWords } from '@/data/contracts'
import type { ContractSignature } from '@/data/records/contracts'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDateTime, toIsoDay } from '@/shared/utils/dates'
import type { PrintedContract } from './ContractPaper'

/** Hands over a contract as a PDF, in its own language. */
export function useContractPdf() {
  const { progress, exportPdf } = useDocumentExport()
  return {
    isExporting: progress !== null,
    async exportContract(contract: PrintedContract) {
      const { formData, language } = contract
      const [clauses, { kind, roles }] = await Promise.all([loadClauses(contract), loadPaperWords(language)])
      const line = (role: string, name: string, signature: ContractSignature | null | undefined) => ({
        role,
        name: signature?.name || name,
        image: signature?.image,
        signedAt: signature ? formatDateTime(signature.signedAt, language) : undefined,
        mark: signature?.contentHash.slice(0, 12),
      })
      const name = formData.contractor.name.replace(/[^\w-]/g, '_') || 'Draft'
      await exportPdf(
        'contract',
        {
          kind,
          title: formData.subject.projectName,
          parties: [formData.producer.name, formData.contractor.name].filter(Boolean).join(' – '),
          clauses,
          signatures: [
            line(roles.producer, formData.producer.name, contract.signatureProducer),
            line(roles.contractor, formData.contractor.name, contract.signatureContractor),
          ],
        },
        `Contract_${name}_${toIsoDay()}`,
        { language },
      )
    },
  }
}
