import { FileDown } from 'lucide-react'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDateTime } from '@/shared/utils/dates'
import { useContractPdf } from './useContractPdf'
import { useOpenScan } from './useOpenScan'

/** What was signed before the contract changed, each as its paper. */
export function SignedVersions({ contract: { signedVersions = [] } }: { contract: Contract }) {
  const { t } = useTranslation()
  const { isExporting, exportContract } = useContractPdf()
  const openScan = useOpenScan()
  if (!signedVersions.length) return null
  return (
    <Notice
      actions={signedVersions.map((version) => (
        <Button
          key={version.id}
          size="sm"
          icon={FileDown}
          busy={isExporting}
          onClick={() => void (version.analogFile ? openScan(version) : exportContract(version))}
        >
          {t('contracts.versions.open', 'Version until {date}', {
            date: formatDateTime(version.replacedAt),
          })}
        </Button>
      ))}
    >
      {t('contracts.hasVersions', 'An earlier version was signed. It is kept with this contract.')}
    </Notice>
  )
}
