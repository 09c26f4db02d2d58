import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createProjectFromQuote, gearOfQuote } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, TextField } from '@/shared/components'
import { formatDateSpan } from '@/shared/utils/dates'

/** Plans the job of a quote: names the project, and says what it will hold. */
export function CreateProjectDialog({ quote, onClose }: { quote: Quote; onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const { customerSnapshot, crewLines = [], leistungsdatumStart, leistungsdatumEnd } = quote
  const [initialName] = useState(customerSnapshot?.name ?? '')
  const [name, setName] = useState(initialName)
  const [{ items, warnings }] = useState(() => gearOfQuote(quote))
  const facts = [
    tPlural('quoteSteps.project.gear', items.length, {
      one: '{count} gear item',
      other: '{count} gear items',
    }),
    tPlural('quoteSteps.project.crew', crewLines.length, {
      one: '{count} person',
      other: '{count} people',
    }),
    formatDateSpan(leistungsdatumStart, leistungsdatumEnd),
  ]
  const create = () => {
    const project = createProjectFromQuote(quote.id, name.trim())
    if (!project) return false
    void navigate(`/project/${project.id}`)
    return true
  }
  return (
    <FormDialog
      title={t('quoteSteps.project.title', 'Create project')}
      description={facts.filter(Boolean).join(' · ')}
      form={{ isChanged: name !== initialName, submit: create }}
      action={t('quoteSteps.project.title', 'Create project')}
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
