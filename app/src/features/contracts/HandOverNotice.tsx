import { handOverContract } from '@/core/contracts'
import type { Contract, SignedVersion } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface HandOverNoticeProps {
  contract: Contract
  /** What the person has signed whom the contract named before. */
  signed: SignedVersion
  onOpen: (id: string) => void
}

/** Leads whoever takes over a job to a contract of their own: this one stays with the person who has signed it. */
export function HandOverNotice({ contract, signed, onOpen }: HandOverNoticeProps) {
  const { t } = useTranslation()
  const names = {
    signer: signed.formData.contractor.name,
    name: contract.formData.contractor.name,
  }
  const label = t('contracts.handOver.action', 'New contract for {name}', names)
  return (
    <Notice
      tone="warning"
      title={t('contracts.handOver.title', '{signer} has signed this contract', names)}
      actions={
        <Button
          data-edits
          size="sm"
          onClick={() => onOpen(handOverContract(contract, signed, { description: label }))}
        >
          {label}
        </Button>
      }
    >
      {t(
        'contracts.handOver.text',
        '{name} needs a contract of their own. It takes over all that stands here, and this one says again what {signer} signed.',
        names,
      )}
    </Notice>
  )
}
