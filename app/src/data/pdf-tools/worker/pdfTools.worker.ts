import { setFormattingLocale } from '@/shared/utils/numberFormat'
import { pdfTools } from '../catalogue'
import { answerConversions } from '../convert/worker/answerConversions'
import { settleOptions } from '../pdfTool'
import { type PdfToolErrorCode, PdfToolFailure, type ProcessorOutput } from '../toolOutput'
import { answerCommands } from './answerCommands'
import { answerImages, answerWorkbooks } from './answerExports'
import type { PdfToolReply, PdfToolRequest } from './pdfToolsWorkerClient'

const post = (reply: PdfToolReply) => self.postMessage(reply)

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

/** Browsers translate well only what is used often. Where one round takes long, the engine needs no more. */
const practiceRounds = 4
const longRound = 150
let hasJob = false

const findTool = (operation: string) => pdfTools.find(({ slug, operation: own = slug }) => own === operation)

/** Fetches the engines of a tool, and lets the browser translate them by doing the work once on a small file. */
async function practise(operation: string) {
  const tool = findTool(operation)
  try {
    if (tool?.prepare) await tool.prepare()
    // Drawing pages or reading their text would keep the real job waiting.
    else if (tool && tool.group !== 'fromPdf') {
      const [{ practiceFile }, { reuseQpdf }] = await Promise.all([
        import('./practiceFile'),
        import('../qpdf/openQpdf'),
      ])
      const file = practiceFile()
      for (let round = 0; round < practiceRounds && !hasJob; round++) {
        const start = performance.now()
        await tool.run([file, file], settleOptions(tool, [file], {}), () => {})
        if (!hasJob) reuseQpdf()
        if (performance.now() - start > longRound && round > 0) break
      }
    }
  } catch {
    // The tool wants something else, such as a password: what it got through is ready all the same.
  }
}

async function runTool(request: PdfToolRequest) {
  const { operation, files, options, locale } = request
  setFormattingLocale(locale)
  hasJob = true
  try {
    const tool = findTool(operation)
    if (!tool) throw new Error(`Unsupported worker operation: ${operation}`)
    const progress = (percent: number, message = '') => post({ type: 'progress', progress: percent, message })
    const [first, ...others] = files
    if (!first) throw new PdfToolFailure('FILE_TYPE_INVALID', 'No file was chosen')
    post({
      type: 'done',
      result: await tool.run([first, ...others], settleOptions(tool, files, options), progress),
    })
  } catch (error) {
    const result = failureOf(error)
    if (result) post({ type: 'done', result })
    else post({ type: 'error', error: (error as Error | null)?.message || 'Unknown processing error' })
  }
}

/** Started by a script of "/workers/", it answers that one's commands in place of the pages. */
const script = /\/workers\/([\w-]+)\.worker\.js$/.exec(self.location.pathname)?.[1] ?? ''
const converter = pdfTools.find(({ slug, prepare }) => slug === script && prepare)
/** These two have a way of their own to be spoken to. */
const speakers: Readonly<Record<string, typeof answerWorkbooks>> = {
  'pdf-to-excel': answerWorkbooks,
  'extract-images': answerImages,
}
const speaker: typeof answerWorkbooks = speakers[script] ?? answerConversions
const answer = converter
  ? speaker(converter, (reply, transfer) => self.postMessage(reply, { transfer }))
  : answerCommands(script, (reply, transfer) => self.postMessage(reply, { transfer }))
self.onmessage = ({ data }: MessageEvent) => {
  if (!answer && 'prepare' in data) void practise(data.prepare)
  else void (answer ?? runTool)(data)
}
