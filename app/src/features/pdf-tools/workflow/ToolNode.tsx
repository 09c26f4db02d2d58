import { type KeyboardEvent, memo } from 'react'
import type { PdfWorkflowNode } from '@/data/records/pdfWorkflows'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import type { StepProblem } from './logic/checkSteps'
import { describeStep } from './logic/describeStep'
import { stepLabel, stepValues, toolOf } from './logic/steps'
import { moveStep, removeStep, selectStep } from './openWorkflow'
import { StepMark } from './StepMark'

interface ToolNodeProps {
  node: PdfWorkflowNode
  isSelected: boolean
  problem?: StepProblem
}

const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-20, 0],
  ArrowRight: [20, 0],
  ArrowUp: [0, -20],
  ArrowDown: [0, 20],
}

/** One step on the canvas: files come in on its left and go out on its right. */
export const ToolNode = memo(function ToolNode({ node, isSelected, problem }: ToolNodeProps) {
  const { t } = useTranslation()
  const { id, data, position } = node
  const tool = toolOf(node)
  const handleKey = (event: KeyboardEvent) => {
    const [x, y] = arrows[event.key] ?? []
    if (event.key === 'Delete' || event.key === 'Backspace') removeStep(id)
    else if (x !== undefined && y !== undefined) moveStep(id, { x: position.x + x, y: position.y + y })
    else return
    event.preventDefault()
  }
  return (
    <div
      data-step={id}
      className={classNames('tool-node', isSelected && 'is-selected')}
      style={{ translate: `${position.x}px ${position.y}px` }}
    >
      <button type="button" aria-pressed={isSelected} onClick={() => selectStep(id)} onKeyDown={handleKey}>
        <b>
          <span className="clip">{stepLabel(node, t)}</span>
          <StepMark id={id} problem={problem} />
        </b>
        <span className="clip muted">
          {tool ? describeStep(tool, stepValues(tool, node), t) : data.toolSlug}
        </span>
      </button>
      <i data-port="in" />
      <i data-port="out" />
    </div>
  )
})
