import { ChevronRight, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Dialog, StatusMark } from '@/shared/components'
import type { StepProblem } from './logic/checkSteps'
import { describeStep } from './logic/describeStep'
import { orderSteps, stepLabel, stepValues, toolOf } from './logic/steps'
import { addStep, selectStep, useOpenWorkflow } from './openWorkflow'
import { StepMark } from './StepMark'
import { StepPanel } from './StepPanel'
import { ToolPalette } from './ToolPalette'
import { useWorkflowRun } from './workflowRun'

/** The steps in the order in which they run, for small screens. */
export function StepList({ problems }: { problems: ReadonlyMap<string, StepProblem> }) {
  const { t } = useTranslation()
  const { nodes, edges, selected } = useOpenWorkflow()
  const { state } = useWorkflowRun()
  const [isAdding, setIsAdding] = useState(false)
  const ordered = orderSteps({ nodes, edges })
  const shown = [...ordered, ...nodes.filter((node) => !ordered.includes(node))]
  const open = nodes.find(({ id }) => id === selected)
  return (
    <div className="step-list">
      {shown.length > 0 && (
        <div className="row">
          <span className="step-mark">
            <StatusMark level={state === 'idle' ? 'ring' : 'full'} />
          </span>
          <span className="words">
            <b>{t('workflowEditor.files', 'Files')}</b>
            <span>{t('workflowEditor.filesHint', 'Asked for at the start')}</span>
          </span>
        </div>
      )}
      {shown.map((node) => {
        const tool = toolOf(node)
        const problem = problems.get(node.id)
        return (
          <button key={node.id} type="button" className="row" onClick={() => selectStep(node.id)}>
            {problem || state !== 'idle' ? (
              <StepMark id={node.id} problem={problem} />
            ) : (
              <span className="step-mark">
                <StatusMark level="ring" />
              </span>
            )}
            <span className="words">
              <b className="clip">{stepLabel(node, t)}</b>
              <span className="clip">
                {tool ? describeStep(tool, stepValues(tool, node), t) : node.data.toolSlug}
              </span>
            </span>
            <ChevronRight />
          </button>
        )
      })}
      <button
        type="button"
        className="add"
        onClick={() => {
          selectStep(null)
          setIsAdding(true)
        }}
      >
        <Plus />
        {t('workflowEditor.addStep', 'Add step')}
      </button>
      {isAdding && (
        <Dialog isOpen title={t('workflowEditor.addStep', 'Add step')} onClose={() => setIsAdding(false)}>
          <ToolPalette
            onChoose={(slug) => {
              addStep(slug)
              selectStep(null)
              setIsAdding(false)
            }}
          />
        </Dialog>
      )}
      {open && (
        <Dialog isOpen title={stepLabel(open, t)} onClose={() => selectStep(null)}>
          <StepPanel isUntitled node={open} problem={problems.get(open.id)} />
        </Dialog>
      )}
    </div>
  )
}
