/*
 * Shows which step of a running workflow this page belongs to, with a link back to the workflow
 * editor. It appears only while the run waits and the page's address has a `workflow` parameter,
 * whose value isn't read.
 */
import { Link, useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { useWorkflowRun } from './workflowRun'

/** Says on the page of a tool that a workflow has stopped for it. */
export function WorkflowNotice() {
  const { t } = useTranslation()
  const [parameters] = useSearchParams()
  const { waiting, step, count } = useWorkflowRun()
  if (!waiting || !parameters.has('workflow')) return null
  return (
    <p className="workflow-notice secondary">
      {t('workflowEditor.step', 'Step {step} of {count}', { step, count })}
      {'. '}
      {t('workflowEditor.goesOn', 'The workflow goes on once you have finished here.')}{' '}
      <Link to="/pdf-tools/workflow-editor">{t('workflowEditor.back', 'Back to the workflow')}</Link>
    </p>
  )
}
