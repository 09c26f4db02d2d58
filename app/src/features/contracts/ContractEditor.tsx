import { useEffect, useRef, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import {
  checkSignatures,
  isWriter,
  reopenContract,
  shareContract,
  signaturesOf,
  signContract,
  updateContract,
  useTimesheetOf,
} from '@/core/contracts'
import { useProject } from '@/core/projects'
import { actingUid } from '@/data/auth'
import { canSignContract, isSettled, movedContractDays, signedBySomebodyElse } from '@/data/contracts'
import type { SigningLink } from '@/data/contracts/services/signingLinks'
import type { Contract, ContractFormData } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, ConfirmDialog, Notice } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useToday } from '@/shared/hooks/ui/useToday'
import { reportWarn } from '@/shared/services/logger'
import { formatDays } from '@/shared/utils/dayRuns'
import { ContractForm } from './ContractForm'
import { ContractHead } from './ContractHead'
import { ContractLinks, stateOfLink } from './ContractLinks'
import { ContractPages } from './ContractPages'
import { ContractPaper } from './ContractPaper'
import { ContractSums } from './ContractSums'
import { HandOverNotice } from './HandOverNotice'
import { SendContractDialog } from './SendContractDialog'
import { SignDialog } from './SignDialog'
import { SignedVersions } from './SignedVersions'
import './ContractEditor.css'

interface ContractEditorProps {
  contract: Contract
  /** The links by which the contract was sent, the latest first. */
  links: readonly SigningLink[]
  /** Shows another contract in place of this one. */
  onOpen: (id: string) => void
  onClose: () => void
}

/** The form beside the paper that it becomes. Who did not write it reads the paper alone. */
export function ContractEditor({ contract, links, onOpen, onClose }: ContractEditorProps) {
  const { t } = useTranslation()
  const { role, isShared } = useProjectAccess(contract.projectId)
  const [dialog, setDialog] = useState<'sign' | 'send' | null>(null)
  /** A change of a signed contract that waits for an answer; empty if somebody has only begun to type one. */
  const [change, setChange] = useState<Partial<Contract> | null>(null)
  const form = useRef<HTMLDivElement>(null)
  const isWide = useMediaQuery('(min-width: 1024px)')
  const timesheet = useTimesheetOf(contract)
  const isOwn = isWriter(contract)
  const isSigned = signaturesOf(contract).length > 0 || contract.status === 'analog_uploaded'
  const isOut = links.some((link) => ['open', 'locked'].includes(stateOfLink(link, contract)))
  const { id, status } = contract
  const asksFirst = status !== 'rejected' && (isSigned || isOut || status !== 'draft')
  const project = useProject(contract.projectId)
  // A project that is gone says nothing of who is who in it.
  const { canSign, side } = canSignContract(contract, actingUid(), project || isOwn ? role : null)
  const today = useToday()
  const isForDays = !contract.formData.order
  const signedByOther = isOwn && signedBySomebodyElse(contract)
  const moved = project && isForDays ? movedContractDays(project, contract.formData, today) : null

  useEffect(() => {
    void checkSignatures(contract)
  }, [contract])
  // A contract also has to reach members where its project was shared only later.
  useEffect(() => {
    if (status !== 'draft') {
      shareContract(id).catch((error: unknown) =>
        reportWarn({ message: 'A contract was not shared', error, source: 'ContractEditor' }),
      )
    }
  }, [id, status])
  // The first digit of a new rate is no rate: the field keeps what it has until the contract is a draft.
  useEffect(() => {
    const { current } = form
    if (!asksFirst || !current) return
    const ask = (event: Event) => {
      event.preventDefault()
      setChange({})
    }
    current.addEventListener('beforeinput', ask)
    return () => current.removeEventListener('beforeinput', ask)
  }, [asksFirst])

  const edited = { description: t('contracts.edited', 'Edit contract') }
  const apply = (fields: Partial<Contract>) => {
    // Some keyboards of phones type all the same. The question is there by then, and their letter is left out.
    if (asksFirst) setChange((waiting) => waiting ?? fields)
    else if (status === 'rejected') updateContract(id, { ...fields, status: 'draft' }, edited)
    else updateContract(id, fields, edited)
  }
  const setForm = (fields: Partial<ContractFormData>) =>
    apply({ formData: { ...contract.formData, ...fields } })
  return (
    <section className="contract-editor" aria-label={contract.formData.contractor.name}>
      <ContractHead
        contract={contract}
        isOwn={isOwn}
        canSign={canSign}
        onSign={() => setDialog('sign')}
        onSend={() => setDialog('send')}
        onClose={onClose}
      />
      {!isOwn && status === 'draft' && (
        <Notice>
          {t(
            'contracts.beingChanged',
            'This contract is being changed. You can sign it as soon as the new text is here.',
          )}
        </Notice>
      )}
      {signedByOther && <HandOverNotice contract={contract} signed={signedByOther} onOpen={onOpen} />}
      {isOwn && moved && moved.gone.length > 0 && (
        <Notice
          tone="warning"
          title={t('contracts.moved.title', 'The project has other days by now')}
          actions={
            <Button data-edits size="sm" onClick={() => setForm({ duration: moved.duration })}>
              {t('contracts.moved.take', 'Take its days')}
            </Button>
          }
        >
          {t('contracts.moved.text', 'Agreed here, but no longer planned: {days}', {
            days: formatDays(moved.gone),
          })}
          {moved.added.length > 0 && (
            <p>
              {t('contracts.moved.added', 'Planned by now: {days}', {
                days: formatDays(moved.added),
              })}
            </p>
          )}
        </Notice>
      )}
      {timesheet && isSettled(contract) && (
        <Notice
          title={t('contracts.timesheet.title', 'This contract is linked to a payroll timesheet.')}
          actions={
            <ButtonLink size="sm" to={`/time-tracking?sheet=${encodeURIComponent(timesheet.id)}`}>
              {t('contracts.timesheet.open', 'Open timesheet')}
            </ButtonLink>
          }
        >
          {t(
            'contracts.timesheet.text',
            'Editing rate, hours, or surcharges here does NOT update the linked timesheet. Adjust those values in Time Tracking → Project Setup if a renegotiation requires it.',
          )}
        </Notice>
      )}
      <div className={isOwn ? 'sides' : undefined}>
        <div ref={form}>
          <ContractSums formData={contract.formData} />
          <SignedVersions contract={contract} isToSign={!isOwn && canSign} />
          <ContractLinks contract={contract} links={links} />
          {isOwn && (
            <ContractForm
              contract={contract}
              planned={moved?.gone.length ? undefined : moved}
              onForm={setForm}
              onChange={apply}
            />
          )}
        </div>
        {isOwn && isWide ? <ContractPages contract={contract} /> : <ContractPaper contract={contract} />}
      </div>
      {dialog === 'send' && (
        <SendContractDialog contract={contract} links={links} onClose={() => setDialog(null)} />
      )}
      {dialog === 'sign' && side && (
        <SignDialog
          name={contract.formData[side].name}
          isReadByOthers={isShared}
          onClose={() => setDialog(null)}
          onSign={async (signature) => {
            await signContract(id, side, signature, { description: t('contracts.sign.action', 'Sign') })
            setDialog(null)
          }}
        />
      )}
      <ConfirmDialog
        isOpen={change !== null}
        isBinding
        title={
          isSigned
            ? t('contracts.reopen.title', 'Change a signed contract?')
            : t('contracts.reopen.sent', 'Change a contract that was sent?')
        }
        message={
          isSigned
            ? t(
                'contracts.reopen.text',
                'Its signatures stand under the text as it is. It becomes a draft again and has to be signed anew; the signed version is kept.',
              )
            : t(
                'contracts.reopen.sentText',
                'Nobody can sign it as it was, and it becomes a draft again. Send it anew when it is ready.',
              )
        }
        confirmText={t('contracts.reopen.confirm', 'Make it a draft')}
        onCancel={() => setChange(null)}
        onConfirm={() => {
          reopenContract(contract)
          updateContract(id, change ?? {}, edited)
          setChange(null)
        }}
      />
    </section>
  )
}
