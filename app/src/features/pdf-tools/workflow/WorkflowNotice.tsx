import { Link, useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { useWorkflowRun } from './workflowRun'

/** On the page of a tool for which a workflow has stopped. */
export function WorkflowNotice() {
  const { t } = useTranslation()
  const [parameters] = useSearchParams()
  const { waiting, step, count } = useWorkflowRun()
  if (!waiting || !parameters.has('workflow')) return null
  return (
    <Notice
      className="workflow-notice"
      title={t('workflowEditor.step', 'Step {step} of {count}', { step, count })}
      actions={
        <Link to="/pdf-tools/workflow-editor" className="ui-button">
          {t('workflowEditor.back', 'Back to the workflow')}
        </Link>
      }
    >
      {t('workflowEditor.goesOn', 'The workflow goes on once you have finished here.')}
    </Notice>
  )
}
