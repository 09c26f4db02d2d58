import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import {
  type PdfTool,
  type PdfToolError,
  type PdfToolProcessor,
  type ProcessorOutput,
  WorkerPdfProcessor,
} from '@/data/pdf-tools'
import { setPendingFile } from '@/shared/services/pendingFile'
import { runSteps, type StartValues } from './logic/runSteps'
import { orderSteps, type Steps } from './logic/steps'

export type StepStatus = 'running' | 'done' | 'error'

interface WorkflowRun {
  state: 'idle' | 'running' | 'done'
  /** The step that is at work, counted from 1. `count` is the number of all steps. */
  step: number
  count: number
  /** Percent of the step that is at work. */
  progress: number
  statuses: Readonly<Record<string, StepStatus>>
  /** The tool whose page waits for somebody, with the file for it. */
  waiting: { tool: PdfTool; file: File; isShown: boolean } | null
  output: Extract<ProcessorOutput, { success: true }> | null
  error: PdfToolError | null
}

const idle: WorkflowRun = {
  state: 'idle',
  step: 0,
  count: 0,
  progress: 0,
  statuses: {},
  waiting: null,
  output: null,
  error: null,
}

/** A run goes on while the person is on another page. */
const store = createStore<WorkflowRun>(() => idle)
export const useWorkflowRun = () => useStore(store)

let processor: PdfToolProcessor | null = null
let giveBack: ((output: ProcessorOutput) => void) | null = null
let runs = 0

export function stopWorkflow(): void {
  runs++
  processor?.cancel()
  processor = null
  giveBack = null
  store.setState(idle)
}

export async function startWorkflow(steps: Steps, start: StartValues): Promise<void> {
  stopWorkflow()
  const run = runs
  const ifCurrent = (values: (before: WorkflowRun) => Partial<WorkflowRun>) => {
    if (run === runs) store.setState(values)
  }
  store.setState({ ...idle, state: 'running', count: orderSteps(steps).length })
  const output = await runSteps(steps, start, {
    process: (tool, files, options) => {
      const current = new WorkerPdfProcessor(tool)
      if (run !== runs) return new Promise(() => {}) // Nobody waits for a stopped run any more.
      processor = current
      return current.process({ files, options }, (progress) => ifCurrent(() => ({ progress })))
    },
    askPerson: (tool, file) =>
      new Promise((resolve) => {
        if (run !== runs) return
        giveBack = resolve
        store.setState({ waiting: { tool, file, isShown: false } })
      }),
    note: (id, status) =>
      ifCurrent(({ statuses, step }) => ({
        statuses: { ...statuses, [id]: status },
        step: status === 'running' ? step + 1 : step,
        progress: 0,
      })),
  })
  ifCurrent(() => ({
    state: output.success ? 'done' : 'idle',
    output: output.success ? output : null,
    error: output.success ? null : output.error,
  }))
}

/** Where the waiting tool's page is; the file is handed to it. */
export function waitingAddress(): string | null {
  const { waiting } = store.getState()
  if (!waiting) return null
  const { tool, file } = waiting
  setPendingFile(file, tool.slug, file.name)
  store.setState({ waiting: { ...waiting, isShown: true } })
  return `/pdf-tools/${tool.slug}?workflow`
}

/** Lets the workflow go on with what came out on a tool's own page. */
export function resumeWorkflow(output: ProcessorOutput): boolean {
  if (!giveBack) return false
  store.setState({ waiting: null })
  giveBack(output)
  giveBack = null
  return true
}

/** Takes the result or the error away. */
export const closeOutcome = () => store.setState(idle)
