import type { PdfWorkflow } from '@/data/records/pdfWorkflows'
import { useTranslation } from '@/i18n'
import { DeleteButton } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { readyWorkflows } from './logic/readyWorkflows'
import { type Steps, stepLabel } from './logic/steps'
import { useSavedWorkflows } from './useSavedWorkflows'

interface SavedWorkflowsProps {
  onOpen: (workflow: Pick<PdfWorkflow, 'name'> & Steps) => void
}

/** What was saved, the newest first, and two workflows to begin with. */
export function SavedWorkflows({ onOpen }: SavedWorkflowsProps) {
  const { t } = useTranslation()
  const { savedWorkflows, deleteWorkflow } = useSavedWorkflows()
  const describe = ({ nodes }: Steps) => nodes.map((node) => stepLabel(node, t)).join(', ')
  return (
    <div className="saved-workflows">
      {savedWorkflows.map((workflow) => (
        <div key={workflow.id}>
          <button type="button" onClick={() => onOpen(workflow)}>
            <b className="clip">{workflow.name}</b>
            <span className="clip muted">
              {[workflow.createdAt && formatDate(workflow.createdAt), describe(workflow)]
                .filter(Boolean)
                .join(' · ')}
            </span>
          </button>
          <DeleteButton
            label={t('workflowEditor.delete', 'Delete {name}', { name: workflow.name })}
            onDelete={() => deleteWorkflow(workflow.id)}
          />
        </div>
      ))}
      <h3>{t('workflowEditor.toBegin', 'To begin with')}</h3>
      {readyWorkflows.map(({ name, steps }) => (
        <div key={name(t)}>
          <button
            type="button"
            data-tour="ready-workflow"
            onClick={() => onOpen({ name: name(t), ...steps })}
          >
            <b className="clip">{name(t)}</b>
            <span className="clip muted">{describe(steps)}</span>
          </button>
        </div>
      ))}
    </div>
  )
}
