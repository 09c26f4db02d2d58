/*
 * Runs one PDF tool and tracks its progress and cancellation. The base class holds that state and
 * builds the outputs; the subclass hands files and options to a worker and feeds the worker's
 * progress back through `updateProgress`. Cancelling just sets a flag, which the running work has
 * to read for itself.
 */
import type { PdfTool, ReportProgress } from './pdfTool'
import {
  createPdfToolError,
  type PdfToolError,
  type PdfToolErrorCode,
  type ProcessorOutput,
  type ResultFacts,
} from './toolOutput'
import { preparePdfWorker, runPdfWorkerOperation } from './worker/pdfToolsWorkerClient'

export interface ProcessorInput {
  files: readonly File[]
  options: Readonly<Record<string, unknown>>
}

/** One run of a tool: how far it is, and whether somebody has cancelled it. */
export class PdfToolProcessor {
  progress = 0
  cancelled = false
  onProgress: ReportProgress | null = null

  /**
   * Being async, this rejects the promise instead of throwing at the call.
   */
  async process(_input: ProcessorInput, _onProgress?: ReportProgress): Promise<ProcessorOutput> {
    throw new Error('process() must be implemented by subclass')
  }
  /** Gets ready while somebody still looks at the options. Answers how to give that up. */
  prepare(): () => void {
    return () => {}
  }
  /**
   * A cancelled instance stays cancelled until this is called, as `process` does not clear the
   * flag. The listener in `onProgress` is kept.
   */
  reset(): void {
    this.progress = 0
    this.cancelled = false
  }
  updateProgress(value: number, message?: string): void {
    // Listeners get the clamped value: 120 arrives as 100, -5 as 0.
    this.progress = Math.min(100, Math.max(0, value))
    this.onProgress?.(this.progress, message)
  }
  checkCancelled(): boolean {
    return this.cancelled
  }
  /** Stops nothing by itself: the work looks at `checkCancelled`. */
  cancel(): void {
    this.cancelled = true
  }
  getProgress(): number {
    return this.progress
  }
  createSuccessOutput(result: Blob, filename: string, metadata?: ResultFacts): ProcessorOutput {
    return { success: true, result, filename, metadata }
  }
  createErrorOutput(
    code: PdfToolErrorCode,
    message: string,
    details?: PdfToolError['details'],
  ): ProcessorOutput {
    return { success: false, error: createPdfToolError(code, message, details) }
  }
  getMaxFileSize(): number {
    return Number.POSITIVE_INFINITY
  }
  getAcceptedTypes(): string[] {
    return ['application/pdf']
  }
}

/** Runs a tool of the catalogue in a worker of its own. */
export class WorkerPdfProcessor extends PdfToolProcessor {
  readonly tool: PdfTool
  constructor(tool: PdfTool) {
    super()
    this.tool = tool
  }

  /**
   * Tools may share one operation by naming it; without a name the slug serves. `prepare` and
   * `process` both use this, so the worker is prepared for the operation that will run.
   */
  private get operation(): string {
    return this.tool.operation ?? this.tool.slug
  }

  override prepare(): () => void {
    return preparePdfWorker(this.operation)
  }

  override async process({ files, options }: ProcessorInput, onProgress?: ReportProgress) {
    this.onProgress = onProgress ?? null
    const isCancelled = () => this.checkCancelled()
    const output = await runPdfWorkerOperation(
      { operation: this.operation, files, options },
      (percent, message) => this.updateProgress(percent, message),
      {
        // A getter, so that each read sees the flag as it is then; a plain value would stay at
        // what it was when the run began.
        get current() {
          return isCancelled()
        },
      },
    )
    // An error that is a bare string gets a code here, so callers find the same structure in
    // either case.
    if (output.success || typeof output.error !== 'string') return output as ProcessorOutput
    return this.createErrorOutput('WORKER_FAILED', output.error)
  }

  override getAcceptedTypes(): string[] {
    // Keeps MIME types and drops file endings: ".pdf,application/pdf" gives ["application/pdf"].
    return this.tool.accept.split(',').filter((type) => type.includes('/'))
  }
}
