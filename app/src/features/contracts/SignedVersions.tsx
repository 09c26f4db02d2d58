import { FileDown } from 'lucide-react'
import { isWriter } from '@/core/contracts'
import { comparedVersion } from '@/data/contracts'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDateTime } from '@/shared/utils/dates'
import { ContractChanges } from './ContractChanges'
import { useContractPdf } from './useContractPdf'
import { useOpenScan } from './useOpenScan'

interface SignedVersionsProps {
  contract: Contract
  /** The reader is asked to sign anew, and has to see what is new. */
  isToSign: boolean
}

/** What was signed before the contract changed, each as its paper. */
export function SignedVersions({ contract, isToSign }: SignedVersionsProps) {
  const { signedVersions = [] } = contract
  const { t } = useTranslation()
  const { isExporting, exportContractPdf } = useContractPdf()
  const openScan = useOpenScan()
  const before = comparedVersion(contract, isWriter(contract))
  if (!before) return null
  return (
    <Notice
      actions={signedVersions.map((version) => (
        <Button
          key={version.id}
          size="sm"
          icon={FileDown}
          busy={isExporting}
          onClick={() => void (version.analogFile ? openScan(version) : exportContractPdf(version))}
        >
          {t('contracts.versions.open', 'Version until {date}', {
            date: formatDateTime(version.replacedAt),
          })}
        </Button>
      ))}
    >
      {t('contracts.hasVersions', 'An earlier version was signed. It is kept with this contract.')}
      <ContractChanges isOpen={isToSign} before={before} after={contract} />
    </Notice>
  )
}
