import { Check, ChevronLeft, CircleX, Ellipsis, FileCheck, PenLine, Send, Trash2, Upload } from 'lucide-react'
import { useRef } from 'react'
import { useProjectAccess } from '@/core/collab'
import {
  addSignedScan,
  deleteContract,
  findScanProblem,
  offerContract,
  rejectContract,
} from '@/core/contracts'
import { actingUid } from '@/data/auth'
import {
  contractStatusLabel,
  isSettled,
  isWithdrawn,
  listMissingContractFields,
  signedBySomebodyElse,
} from '@/data/contracts'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton, Menu } from '@/shared/components'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { ContractStatus } from './ContractStatus'
import { contractFieldName } from './contractFieldName'
import { useContractPdf } from './useContractPdf'
import { useOpenScan } from './useOpenScan'

interface ContractHeadProps {
  contract: Contract
  /** Whether the person at this device wrote it. */
  isOwn: boolean
  canSign: boolean
  onSign: () => void
  onSend: () => void
  onClose: () => void
}

/** How far a contract is, and what can be done with it. */
export function ContractHead({ contract, isOwn, canSign, onSign, onSend, onClose }: ContractHeadProps) {
  const { t } = useTranslation()
  const { exportContractPdf } = useContractPdf()
  const openScan = useOpenScan()
  const { isShared } = useProjectAccess(contract.projectId)
  const scan = useRef<HTMLInputElement>(null)
  const { status, formData, analogFile } = contract
  const missing = listMissingContractFields(formData)
  const signer = signedBySomebodyElse(contract)?.formData.contractor.name
  const incomplete = signer
    ? t('contracts.handOver.title', '{signer} has signed this contract', { signer })
    : missing.length
      ? t('contracts.incomplete', 'Still missing: {fields}', {
          fields: missing.map((field) => contractFieldName(field, t)).join(', '),
        })
      : undefined
  const canSend =
    isOwn &&
    !contract.signatureContractor &&
    (isWithdrawn(contract) || ['pending_signature', 'signed_producer'].includes(status))
  const stays =
    analogFile && isShared
      ? t('contracts.paper.stays', 'Both sides have this scan. Edit the contract to replace it.')
      : undefined
  const sign = { label: t('contracts.sign.action', 'Sign'), icon: PenLine, edits: true, run: onSign }
  const send = {
    label: t('contracts.send.action', 'Send for signature'),
    icon: Send,
    edits: true,
    disabledReason: incomplete,
    run: onSend,
  }
  usePageExport({
    paper: {
      label: t('contracts.export', 'Export contract'),
      make: () => exportContractPdf(contract),
    },
    next: canSign ? sign : canSend ? send : null,
  })
  const fail = (message: string) => showToast({ type: 'error', message })

  const uploadScan = async (file: File) => {
    const problem = findScanProblem(file)
    if (problem) {
      return fail(
        problem === 'type'
          ? t('contracts.paper.wrongType', 'A scan is a PDF, JPEG or PNG. Save it as one of these.')
          : t('contracts.paper.tooLarge', 'The scan is larger than 25 MB. Save it with a lower resolution.'),
      )
    }
    try {
      await addSignedScan(contract, file, { description: t('contracts.paper.upload', 'Add signed scan') })
    } catch (error) {
      reportWarn({ message: 'A signed scan was not kept', error, source: 'ContractHead' })
      fail(t('contracts.paper.failed', 'The scan was not saved: this device has no room for it.'))
    }
  }
  return (
    <header>
      <IconButton icon={ChevronLeft} label={t('contracts.all', 'All contracts')} onClick={onClose} />
      <h2 className="clip">{formData.contractor.name || t('contracts.noName', 'No name yet')}</h2>
      <ContractStatus status={status} />
      <span className="grow" />
      {isOwn && isWithdrawn(contract) && (
        <Button
          data-edits
          icon={Check}
          onClick={() =>
            void offerContract(contract, actingUid(), { description: t('contracts.ready', 'Ready to sign') })
          }
          disabledReason={incomplete}
        >
          {t('contracts.ready', 'Ready to sign')}
        </Button>
      )}
      {canSend && canSign && (
        <Button data-edits icon={Send} onClick={onSend} disabledReason={incomplete}>
          {send.label}
        </Button>
      )}
      {analogFile && (
        <Button icon={FileCheck} onClick={() => void openScan(contract)}>
          {t('contracts.paper.open', 'Open signed scan')}
        </Button>
      )}
      <Menu
        align="end"
        trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
        items={[
          isOwn && {
            label: analogFile
              ? t('contracts.paper.replace', 'Replace signed scan')
              : t('contracts.paper.upload', 'Add signed scan'),
            icon: Upload,
            edits: true,
            disabledReason:
              stays ?? (isSettled(contract) && !analogFile ? contractStatusLabel(status, t) : undefined),
            onSelect: () => scan.current?.click(),
          },
          isOwn &&
            ['pending_signature', 'signed_producer', 'signed_contractor'].includes(status) && {
              label: t('contracts.reject', 'Mark as rejected'),
              edits: true,
              icon: CircleX,
              asksFirst: t('contracts.rejectSure', 'Really rejected?'),
              onSelect: () => rejectContract(contract),
            },
          {
            label: t('contracts.delete', 'Delete contract'),
            icon: Trash2,
            danger: true,
            asksFirst: true,
            onSelect: () => {
              deleteContract(contract, { description: t('contracts.delete', 'Delete contract') })
              onClose()
            },
          },
        ]}
      />
      <FileInput
        ref={scan}
        accept=".pdf,image/jpeg,image/png"
        label={t('contracts.paper.file', 'Signed contract')}
        onChoose={(file) => void uploadScan(file)}
      />
    </header>
  )
}
