import { ChevronRight, Plus } from 'lucide-react'
import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { addContract, useContracts } from '@/core/contracts'
import { useProject } from '@/core/projects'
import { computeContractTotals, contractCurrency } from '@/data/contracts'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, Button, EmptyState, type MenuItem } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useOwnButton, usePageAction } from '@/shared/hooks/ui/usePageAction'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { formatCurrency } from '@/shared/utils/currency'
import { ContractEditor } from './ContractEditor'
import { ContractStatus } from './ContractStatus'
import { useSigningLinks } from './useSigningLinks'
import './ContractsTab.css'

/** Agreements with the crew: written in two minutes, from what the project knows. */
export default function ContractsTab({ projectId }: ProjectTabProps) {
  const { t, locale } = useTranslation()
  const { canViewAllContracts } = useProjectAccess(projectId)
  const { auth } = useAuthContext()
  const project = useProject(projectId)
  const contracts = useContracts(projectId, canViewAllContracts)
  const links = useSigningLinks(projectId)
  const [openId, setOpenId] = useSearchParamsState('contract')
  /** The button below which the menu of people stands. */
  const [adding, setAdding] = useState<Element | null>(null)
  const open = contracts.find(({ id }) => id === openId)
  const newLabel = t('contracts.new', 'New contract')
  useOwnButton(!open && !contracts.length)
  usePageAction(
    'next',
    project && !open && contracts.length
      ? { label: newLabel, icon: Plus, edits: true, run: (button) => setAdding(button ?? null) }
      : null,
  )
  if (open) {
    return (
      <ContractEditor
        key={open.id}
        contract={open}
        links={links.filter(({ contractId }) => contractId === open.id)}
        onOpen={setOpenId}
        onClose={() => setOpenId(null)}
      />
    )
  }
  const crew = [...(project?.crew ?? []), ...(project?.temporaryCrew ?? [])].filter(({ name }) =>
    name?.trim(),
  )
  const add = (crewId?: string) => {
    const made = addContract(
      projectId,
      {
        crewId,
        language: locale === 'de' ? 'de' : 'en',
        tariffId: '__none__',
        profile: auth.userProfile as never,
      },
      { description: newLabel },
    )
    if (made) setOpenId(made.id)
  }
  const people: readonly MenuItem[] = [
    ...crew.map(({ id, name = '', role }) => ({ label: name, detail: role, onSelect: () => add(id) })),
    crew.length > 0 && 'line',
    { label: t('contracts.somebody', 'Somebody else'), onSelect: () => add() },
  ]
  return (
    <TabPage title={t('contracts.title', 'Contracts')}>
      {contracts.length ? (
        <ul className="contract-list ui-card">
          {contracts.map(({ id, formData, status }) => {
            const { grandTotal } = computeContractTotals(formData)
            return (
              <li key={id}>
                <button type="button" onClick={() => setOpenId(id)}>
                  <span className="grow">
                    <b className="clip">{formData.contractor.name || t('contracts.noName', 'No name yet')}</b>
                    <small className="muted clip">
                      {formData.order?.quoteNumber || formData.subject.position}
                    </small>
                  </span>
                  <span className="muted">
                    {formatCurrency(grandTotal, contractCurrency(formData), { locale })}
                  </span>
                  <ContractStatus status={status} />
                  <ChevronRight />
                </button>
              </li>
            )
          })}
        </ul>
      ) : (
        <EmptyState
          isOfRecords
          illustration="list"
          title={
            canViewAllContracts
              ? t('contracts.empty.title', 'No contracts yet')
              : t('contracts.empty.own', 'You have no contract here')
          }
          description={
            canViewAllContracts
              ? t(
                  'contracts.empty.text',
                  'Choose somebody of the crew: names, days and rates are filled in, in four languages.',
                )
              : t('contracts.empty.others', 'The owner of the project can show you those of others, too.')
          }
        >
          <Button
            data-edits
            variant="primary"
            icon={Plus}
            onClick={({ currentTarget }) => setAdding(currentTarget)}
          >
            {newLabel}
          </Button>
        </EmptyState>
      )}
      <AnchoredMenu anchor={adding} align="end" items={people} onClose={() => setAdding(null)} />
    </TabPage>
  )
}
