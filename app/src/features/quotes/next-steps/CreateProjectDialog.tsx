import { useState } from 'react'
import { useNavigate } from 'react-router'
import {
  createContractFromQuote,
  createProjectFromQuote,
  gearOfQuote,
  isForOtherJob,
  orderToPlan,
} from '@/core/quotes'
import { crewOfOrder } from '@/data/quotes'
import type { Contract } from '@/data/records/contracts'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, TextField } from '@/shared/components'
import { formatDateSpan } from '@/shared/utils/dates'

export const addressOfContract = ({ id, projectId }: Pick<Contract, 'id' | 'projectId'>): string =>
  `/project/${projectId}?tab=contracts&contract=${id}`

/** Plans the job of a quote: names the project, and says what it will hold. */
export function CreateProjectDialog({
  quote,
  withContract = false,
  onClose,
}: {
  quote: Quote
  /** A contract needs a project: then both are made. */
  withContract?: boolean
  onClose: () => void
}) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const [order] = useState(() => orderToPlan(quote.id) ?? quote)
  const { customerSnapshot, leistungsdatumStart, leistungsdatumEnd } = order
  const { crewLines } = crewOfOrder(order)
  const [initialName] = useState(customerSnapshot?.name ?? '')
  const [name, setName] = useState(initialName)
  const [{ items, warnings }] = useState(() => gearOfQuote(order))
  const facts = [
    items.length > 0 &&
      tPlural('quoteSteps.project.gear', items.length, {
        one: '{count} gear item',
        other: '{count} gear items',
      }),
    crewLines.length > 0 &&
      tPlural('quoteSteps.project.crew', crewLines.length, {
        one: '{count} person',
        other: '{count} people',
      }),
    formatDateSpan(leistungsdatumStart, leistungsdatumEnd),
  ]
  const createContract = async () => {
    const contract = await createContractFromQuote(quote.id, name.trim())
    if (contract) void navigate(addressOfContract(contract))
    return !!contract
  }
  const create = () => {
    const project = createProjectFromQuote(quote.id, name.trim(), { isOther: isForOtherJob(quote) })
    if (!project) return false
    void navigate(`/project/${project.id}`)
    return true
  }
  const title = withContract
    ? t('quoteSteps.contract', 'Create contract')
    : t('quoteSteps.project.title', 'Create project')
  return (
    <FormDialog
      title={title}
      description={facts.filter(Boolean).join(' · ')}
      form={{ isChanged: name !== initialName, submit: withContract ? createContract : create }}
      action={title}
      disabledReason={
        name.trim() ? undefined : t('quoteSteps.project.needsName', 'The project needs a name.')
      }
      onClose={onClose}
    >
      <TextField label={t('quoteSteps.project.name', 'Project name')} value={name} onChange={setName} />
      {warnings.length > 0 && (
        <Notice tone="warning">
          {tPlural('quoteSteps.project.gone', warnings.length, {
            one: '{count} item is no longer in your gear. It is left out.',
            other: '{count} items are no longer in your gear. They are left out.',
          })}
        </Notice>
      )}
    </FormDialog>
  )
}
