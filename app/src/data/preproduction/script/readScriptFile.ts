import { withWorker } from '@/shared/services/withWorker'
import { throughSteps } from '@/shared/utils/inSlices'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { type ParsedScript, withSceneNumbers } from './parsedScript'
import { parseScriptText } from './parsePrintedScript'
import type { OnPages } from './readScriptPdf'
import type { ScriptPdfJobs } from './scriptPdf.worker'

export const scriptFileTypes = '.pdf,.fdx,.fountain,.txt,application/pdf,text/plain'

/** Larger than any script, and small enough to be read at once. */
const maxBytes = 50 * 1024 * 1024

export interface ReadOptions {
  onProgress?: OnPages
  signal: AbortSignal
}

/**
 * The scenes of a script file. Fails with "SCRIPT_TOO_LARGE", "SCRIPT_UNREADABLE", "SCRIPT_TYPE", "PDF_NO_TEXT" or
 * "SCRIPT_NO_SCENES".
 */
export async function readScriptFile(file: File, options: ReadOptions): Promise<ParsedScript> {
  if (file.size > maxBytes) throw new Error('SCRIPT_TOO_LARGE')
  return checked(await readByType(file, options))
}

/** Typed or pasted text; fails with "SCRIPT_NO_SCENES". */
export const readTypedScript = async (text: string, signal: AbortSignal): Promise<ParsedScript> =>
  checked(await throughSteps(parseScriptText(text), signal))

function checked(script: ParsedScript): ParsedScript {
  if (!script.scenes.length) throw new Error('SCRIPT_NO_SCENES')
  return withSceneNumbers(script)
}

async function readByType(file: File, options: ReadOptions): Promise<ParsedScript> {
  const start = await file.slice(0, 5).text()
  if (start === '%PDF-') return readPdf(await file.arrayBuffer(), options)
  const extension = /\.([a-z]+)$/i.exec(file.name)?.[1]?.toLowerCase()
  if (extension === 'fdx' || start === '<?xml')
    return (await import('./parseFdx')).parseFdx(await readTextFile(file))
  if (extension === 'fountain')
    return (await import('./parseFountain')).parseFountain(await readTextFile(file))
  if (extension === 'txt' || extension === 'text' || file.type === 'text/plain')
    return throughSteps(parseScriptText(await readTextFile(file)), options.signal)
  throw new Error('SCRIPT_TYPE')
}

/** Reads the PDF in a worker: even the start of the reader would hold up the page. */
async function readPdf(bytes: ArrayBuffer, { onProgress, signal }: ReadOptions): Promise<ParsedScript> {
  const { proxy, transfer } = await import('comlink')
  return withWorker<ScriptPdfJobs, ParsedScript>(
    () => new Worker(new URL('./scriptPdf.worker.ts', import.meta.url), { type: 'module' }),
    (jobs) => jobs.readScriptPdf(transfer(bytes, [bytes]), onProgress && proxy(onProgress)),
    signal,
  )
}
