import { useEffect, useRef, useState } from 'react'
import type { PdfToolError, PdfToolProcessor, ProcessorOutput } from '@/data/pdf-tools'

type Run =
  | { state: 'idle'; error?: PdfToolError }
  /** The processor tells how far it is: `RunProgress` listens, and the page around it stays as it is. */
  | { state: 'running'; processor: PdfToolProcessor }
  | { state: 'done'; output: Extract<ProcessorOutput, { success: true }> }

interface ToolRunInput {
  files: readonly File[]
  options: Readonly<Record<string, unknown>>
}

/** One run at a time. Whoever cancels it or leaves the page gets its memory back. */
export function useToolRun(createProcessor: () => PdfToolProcessor) {
  const current = useRef<PdfToolProcessor>(null)
  const [run, setRun] = useState<Run>({ state: 'idle' })

  const cancel = () => {
    current.current?.cancel()
    current.current = null
    setRun({ state: 'idle' })
  }
  const start = async (input: ToolRunInput) => {
    current.current?.cancel()
    const processor = createProcessor()
    current.current = processor
    setRun({ state: 'running', processor })
    const output = await processor.process(input)
    if (current.current !== processor) return
    current.current = null
    setRun(output.success ? { state: 'done', output } : { state: 'idle', error: output.error })
  }
  useEffect(() => () => current.current?.cancel(), [])
  return {
    run,
    start,
    prepare: () => createProcessor().prepare(),
    cancel,
    reset: () => setRun({ state: 'idle' }),
  }
}
