import { ChevronDown, ChevronLeft, EllipsisVertical, Play, Plus, Save, Square } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { stemOf } from '@/data/pdf-tools'
import type { PdfWorkflow } from '@/data/records/pdfWorkflows'
import { useTranslation } from '@/i18n'
import { Button, Dialog, IconButton, Menu, PromptModal, SeoHead } from '@/shared/components'
import { TourHint } from '@/shared/components/TourHint'
import { TopLineActions, useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { showToast } from '@/shared/services/showToast'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { ToolResult } from '../shell/ToolResult'
import { checkSteps } from './logic/checkSteps'
import type { StartValues } from './logic/runSteps'
import { orderSteps, type Steps } from './logic/steps'
import { addStep, getOpenWorkflow, nameWorkflow, openWorkflow, useOpenWorkflow } from './openWorkflow'
import { RunState } from './RunState'
import { SavedWorkflows } from './SavedWorkflows'
import { StartDialog } from './StartDialog'
import { StepList } from './StepList'
import { StepPanel } from './StepPanel'
import { ToolPalette } from './ToolPalette'
import { useSavedWorkflows } from './useSavedWorkflows'
import { WorkflowCanvas } from './WorkflowCanvas'
import { closeOutcome, startWorkflow, stopWorkflow, useWorkflowRun, waitingAddress } from './workflowRun'
import './WorkflowEditorPage.css'

/** PDF tools that are drawn once as a chain, and run at one press. */
export default function WorkflowEditorPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [parameters, setParameters] = useSearchParams()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const workflow = useOpenWorkflow()
  const run = useWorkflowRun()
  const { saveWorkflow, loadWorkflow } = useSavedWorkflows()
  const [shown, setShown] = useState<'saved' | 'name' | 'start' | null>(null)
  const { name, nodes, edges, selected } = workflow
  const steps = useMemo<Steps>(() => ({ nodes, edges }), [nodes, edges])
  const problems = useMemo(() => checkSteps(steps), [steps])
  const title = name || t('workflowEditor.untitled', 'New workflow')
  const isRunning = run.state === 'running'
  const stepText = t('workflowEditor.step', 'Step {step} of {count}', { step: run.step, count: run.count })
  useTopLine({ title, subtitle: isRunning ? stepText : undefined, parent: '/pdf-tools' })
  useOwnButton()

  const open = (next: Pick<PdfWorkflow, 'name'> & Steps) => {
    const before = getOpenWorkflow()
    stopWorkflow()
    openWorkflow(next)
    setShown(null)
    if (before.isChanged && before.nodes.length) {
      showToast({
        message: t('workflowEditor.replaced', 'What lay here was not saved.'),
        action: { label: t('workflowEditor.bringBack', 'Bring back'), onClick: () => openWorkflow(before) },
      })
    }
  }
  const wanted = parameters.get('open')
  const openWanted = useEffectEvent((id: string) => {
    const found = loadWorkflow(id)
    if (found) open(found)
    setParameters({}, { replace: true })
  })
  useEffect(() => {
    if (wanted) openWanted(wanted)
  }, [wanted])

  // Once for each file: whoever comes back without having finished stays here.
  const isCalling = run.waiting?.isShown === false
  const showTool = useEffectEvent(() => void navigate(waitingAddress() ?? '/pdf-tools'))
  useEffect(() => {
    if (isCalling) showTool()
  }, [isCalling])

  const start = (values: Pick<StartValues, 'files' | 'asked'>) => {
    setShown(null)
    const [first] = [...values.files.values()].flat()
    const own = name || t('workflowEditor.done', 'finished')
    void startWorkflow(steps, { ...values, name: toSafeFileName(`${stemOf(first?.name)} ${own}`) })
  }
  const save = (chosen: string) => {
    saveWorkflow(chosen, orderSteps(steps).length === nodes.length ? orderSteps(steps) : nodes, edges)
    nameWorkflow(chosen)
    setShown(null)
    showToast({ type: 'success', message: t('workflowEditor.saved', '{name} saved', { name: chosen }) })
  }
  const reason = !nodes.length
    ? t('workflowEditor.empty', 'Add a tool first')
    : problems.size
      ? t('workflowEditor.hasProblems', 'Mend the marked steps first')
      : undefined
  const runButton = isRunning ? (
    <Button icon={Square} onClick={stopWorkflow}>
      {t('workflowEditor.stop', 'Stop')}
    </Button>
  ) : (
    <Button
      variant={run.output ? 'default' : 'primary'}
      icon={Play}
      disabledReason={reason}
      onClick={() => setShown('start')}
    >
      {t('workflowEditor.run', 'Run')}
    </Button>
  )
  const selectedNode = nodes.find(({ id }) => id === selected)
  const isEmpty = !nodes.length
  const begin = (
    <div className="begin">
      <h2>{t('workflowEditor.begin', 'Choose a tool, or open a workflow')}</h2>
      <SavedWorkflows onOpen={open} />
    </div>
  )
  const tour = <TourHint tour="workflow-editor" />
  return (
    <div className="workflow-editor">
      <SeoHead title={title} />
      {!isWide && tour}
      {isWide ? (
        <header>
          <Link to="/pdf-tools" className="ui-button quiet icon" aria-label={t('common.back', 'Back')}>
            <ChevronLeft />
          </Link>
          <h1 className="clip">{title}</h1>
          {tour}
          <IconButton
            icon={ChevronDown}
            variant="quiet"
            label={t('workflowEditor.savedWorkflows', 'Saved workflows')}
            onClick={() => setShown('saved')}
          />
          <span className="grow" />
          {isRunning && <span className="secondary">{stepText}</span>}
          {!isRunning && !isEmpty && (
            <>
              <Button variant="quiet" icon={Plus} onClick={() => open({ name: '', nodes: [], edges: [] })}>
                {t('workflowEditor.new', 'New')}
              </Button>
              <Button icon={Save} data-tour="save-workflow" onClick={() => setShown('name')}>
                {t('ui.save', 'Save')}
              </Button>
            </>
          )}
          {runButton}
        </header>
      ) : (
        <TopLineActions>
          <Menu
            trigger={<IconButton icon={EllipsisVertical} variant="quiet" label={t('ui.more', 'More')} />}
            items={[
              !isEmpty && { label: t('ui.save', 'Save'), icon: Save, onSelect: () => setShown('name') },
              {
                label: t('workflowEditor.savedWorkflows', 'Saved workflows'),
                icon: ChevronDown,
                onSelect: () => setShown('saved'),
              },
              !isEmpty && {
                label: t('workflowEditor.untitled', 'New workflow'),
                icon: Plus,
                onSelect: () => open({ name: '', nodes: [], edges: [] }),
              },
            ]}
          />
        </TopLineActions>
      )}
      <RunState />
      {run.output ? (
        <div className="outcome">
          <ToolResult output={run.output} onBack={closeOutcome} />
        </div>
      ) : isWide ? (
        <div className="sides">
          <ToolPalette onChoose={addStep} />
          {isEmpty ? begin : <WorkflowCanvas problems={problems} />}
          {selectedNode && (
            <StepPanel key={selectedNode.id} node={selectedNode} problem={problems.get(selectedNode.id)} />
          )}
        </div>
      ) : (
        <>
          <StepList problems={problems} />
          {isEmpty ? begin : <div className="dock">{runButton}</div>}
        </>
      )}
      {shown === 'saved' && (
        <Dialog
          isOpen
          title={t('workflowEditor.savedWorkflows', 'Saved workflows')}
          onClose={() => setShown(null)}
        >
          <SavedWorkflows onOpen={open} />
        </Dialog>
      )}
      {shown === 'start' && (
        <StartDialog steps={steps} title={title} onStart={start} onClose={() => setShown(null)} />
      )}
      <PromptModal
        isOpen={shown === 'name'}
        title={t('workflowEditor.save', 'Save workflow')}
        label={t('workflowEditor.name', 'Name')}
        initialValue={name}
        confirmText={t('ui.save', 'Save')}
        onConfirm={save}
        onCancel={() => setShown(null)}
      />
    </div>
  )
}
