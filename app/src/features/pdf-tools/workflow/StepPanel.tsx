import { ChevronDown, Trash2 } from 'lucide-react'
import type { PdfWorkflowNode } from '@/data/records/pdfWorkflows'
import { useTranslation } from '@/i18n'
import { Button, Menu, Notice } from '@/shared/components'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import type { StepProblem } from './logic/checkSteps'
import {
  askedOptions,
  isAsked,
  isByHand,
  leadsTo,
  sourcesOf,
  stepLabel,
  stepValues,
  toolOf,
} from './logic/steps'
import { removeStep, setStepOptions, useOpenWorkflow } from './openWorkflow'
import { useProblemText } from './useProblemText'
import { connect } from './useStepGestures'

interface StepPanelProps {
  node: PdfWorkflowNode
  problem?: StepProblem
  /** The name of the step stands above the panel already. */
  isUntitled?: boolean
}

/** What a step is set to, and where its files come from. */
export function StepPanel({ node, problem, isUntitled = false }: StepPanelProps) {
  const { t } = useTranslation()
  const problemText = useProblemText()
  const { nodes, edges } = useOpenWorkflow()
  const tool = toolOf(node)
  const values = tool ? stepValues(tool, node) : {}
  const sources = sourcesOf({ nodes, edges }, node.id)
  const others = nodes.filter(({ id }) => !leadsTo({ nodes, edges }, node.id, id))
  const sourceNames = nodes.filter(({ id }) => sources.includes(id)).map((source) => stepLabel(source, t))
  const asked = tool ? askedOptions(tool, values).map((id) => tool.options[id]?.label(t)) : []
  return (
    <div className="step-panel">
      {!isUntitled && <h2>{stepLabel(node, t)}</h2>}
      {problem && <Notice tone="warning">{problemText(problem)}</Notice>}
      {tool && isByHand(tool) ? (
        <p className="secondary">
          {t(
            'workflowEditor.byHandHint',
            'The workflow stops here and opens this tool with the file. It goes on once you have finished there.',
          )}
        </p>
      ) : (
        tool && (
          <ToolOptionFields
            tool={{
              ...tool,
              options: Object.fromEntries(
                Object.entries(tool.options).filter(([, option]) => !isAsked(option)),
              ),
            }}
            values={values}
            onChange={(next) => setStepOptions(node.id, tool, next)}
          />
        )
      )}
      {asked.length > 0 && (
        <p className="secondary">
          {t('workflowEditor.askedHint', 'Asked for at each start, and never saved: {names}', {
            names: asked.join(', '),
          })}
        </p>
      )}
      {others.length > 0 && (
        <div>
          <span className="caption">{t('workflowEditor.sources', 'Gets its files from')}</span>
          <Menu
            align="start"
            trigger={
              <Button className="sources" icon={ChevronDown}>
                {sourceNames.join(', ') || t('workflowEditor.filesHint', 'Asked for at the start')}
              </Button>
            }
            items={others.map((other) => ({
              label: stepLabel(other, t),
              checked: sources.includes(other.id),
              onSelect: () => connect(other.id, node.id),
            }))}
          />
        </div>
      )}
      <Button variant="quiet" icon={Trash2} className="remove" onClick={() => removeStep(node.id)}>
        {t('workflowEditor.removeStep', 'Remove step')}
      </Button>
    </div>
  )
}
