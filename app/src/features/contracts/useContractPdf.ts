import { loadClauses } from '@/data/contracts'
import type { ContractSignature } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDateTime, toIsoDay } from '@/shared/utils/dates'
import type { PrintedContract } from './ContractPaper'

/** Hands over a contract as a PDF, in its own language. */
export function useContractPdf() {
  const { t } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  return {
    isExporting: progress !== null,
    async exportContract(contract: PrintedContract) {
      const { formData, language } = contract
      const clauses = await loadClauses(contract)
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
          title: formData.subject.projectName,
          parties: [formData.producer.name, formData.contractor.name].filter(Boolean).join(' – '),
          clauses,
          signatures: [
            line(
              t('contracts.producer', 'Producer / Employer'),
              formData.producer.name,
              contract.signatureProducer,
            ),
            line(
              t('contracts.contractor', 'Contractor / Freelancer'),
              formData.contractor.name,
              contract.signatureContractor,
            ),
          ],
        },
        `Contract_${name}_${toIsoDay()}`,
        { language },
      )
    },
  }
}
