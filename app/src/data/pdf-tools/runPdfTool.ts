import { findFault } from './findFault'
import { type PdfTool, type ReportProgress, settleOptions } from './pdfTool'
import { type PdfToolErrorCode, PdfToolFailure, type ProcessorOutput } from './toolOutput'

/** What the engine says when the device has too little memory, in the words of several browsers. */
const noMemory =
  /out of memory|allocation failed|cannot enlarge memory|bad_alloc|invalid array( buffer)? length/i

function failureOf(error: unknown): ProcessorOutput | null {
  if (error instanceof PdfToolFailure) return { success: false, error: error.reason }
  const message = error instanceof Error ? error.message : String(error)
  const fail = (code: PdfToolErrorCode): ProcessorOutput => ({ success: false, error: { code, message } })
  if (noMemory.test(message)) return fail('MEMORY_EXCEEDED')
  // The file was moved, changed or deleted since it was chosen.
  if (error instanceof DOMException && /^Not(Readable|Found)Error$/.test(error.name))
    return fail('FILE_CORRUPTED')
  return null
}

/** Runs a tool, in a worker. Says what is wrong with a file, and mends what can be mended without losing anything. */
export async function runPdfTool(
  tool: PdfTool,
  files: readonly File[],
  options: Readonly<Record<string, unknown>>,
  progress: ReportProgress,
): Promise<ProcessorOutput> {
  const mended = new Set<number>()
  const current = [...files]
  for (;;) {
    try {
      const [first, ...others] = current
      if (!first) throw new PdfToolFailure('FILE_TYPE_INVALID', 'No file was chosen')
      const empty = files.find(({ size }) => !size)
      if (empty) throw new PdfToolFailure('FILE_EMPTY', 'The file is empty', { file: empty.name })
      return await tool.run([first, ...others], settleOptions(tool, files, options), progress)
    } catch (error) {
      const result = failureOf(error)
      if (!result || result.success) throw error
      const { code, details } = result.error
      const index = current.findIndex(({ name }) => name === details?.file)
      const file = current[index]
      if (!file || mended.has(index) || !/^(PDF_MALFORMED|FILE_CORRUPTED)$/.test(code)) return result
      const fault = await findFault(file).catch(() => null)
      if (fault) return { success: false, error: fault }
      if (code === 'FILE_CORRUPTED') return result
      const { mendFile } = await import('./qpdf/mendFile')
      const sound = await mendFile(file)
      if (!sound) return result
      mended.add(index)
      current[index] = sound
    }
  }
}
