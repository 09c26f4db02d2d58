import { OctagonAlert, TriangleAlert } from 'lucide-react'
import type { CSSProperties } from 'react'
import { useTranslation } from '@/i18n'
import { StatusMark } from '@/shared/components'
import type { StepProblem } from './logic/checkSteps'
import { useProblemText } from './useProblemText'
import { useWorkflowRun } from './workflowRun'

/** How far a step has come, or that something is to be mended first. Nothing while all is well and nothing runs. */
export function StepMark({ id, problem }: { id: string; problem?: StepProblem }) {
  const { t } = useTranslation()
  const problemText = useProblemText()
  const { state, statuses, progress } = useWorkflowRun()
  const status = statuses[id]
  if (problem) {
    return (
      <span className="step-mark is-open" role="img" aria-label={problemText(problem)}>
        <TriangleAlert />
      </span>
    )
  }
  if (!status && state !== 'running') return null
  const label = {
    done: t('workflowEditor.status.done', 'done'),
    running: t('workflowEditor.status.running', 'running'),
    error: t('workflowEditor.status.error', 'error'),
    open: t('workflowEditor.status.open', 'not begun'),
  }[status ?? 'open']
  return (
    <span className={`step-mark is-${status ?? 'open'}`} role="img" aria-label={label}>
      {status === 'running' ? (
        <i style={{ '--done': `${Math.max(8, progress)}%` } as CSSProperties} />
      ) : status === 'error' ? (
        <OctagonAlert />
      ) : (
        <StatusMark level={status === 'done' ? 'full' : 'ring'} />
      )}
    </span>
  )
}
