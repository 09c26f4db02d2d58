import { setFormattingLocale } from '@/shared/utils/numberFormat'
import { pdfTools } from '../catalogue'
import { answerConversions } from '../convert/worker/answerConversions'
import { settleOptions } from '../pdfTool'
import { runPdfTool } from '../runPdfTool'
import { answerCommands } from './answerCommands'
import { answerImages, answerWorkbooks } from './answerExports'
import type { PdfToolReply, PdfToolRequest } from './pdfToolsWorkerClient'

const post = (reply: PdfToolReply) => self.postMessage(reply)

/** Browsers translate well only what is used often. Where one round takes long, the engine needs no more. */
const practiceRounds = 4
const longRound = 150
let hasJob = false
/** Engines keep files by fixed names: a job beside the practice could get that one's result. */
let practice: Promise<unknown> = Promise.resolve()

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
        practice = tool.run([file, file], settleOptions(tool, [file], {}), () => {})
        await practice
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
  await practice.catch(() => {})
  try {
    const tool = findTool(operation)
    if (!tool) throw new Error(`Unsupported worker operation: ${operation}`)
    let told = ''
    const progress = (percent: number, message = '') => {
      const news = `${Math.floor(percent)} ${message}`
      if (news === told) return // Each report is drawn anew, and a long file would send thousands.
      told = news
      post({ type: 'progress', progress: percent, message })
    }
    post({ type: 'done', result: await runPdfTool(tool, files, options, progress) })
  } catch (error) {
    post({ type: 'error', error: (error as Error | null)?.message || 'Unknown processing error' })
  }
}

/** Started by a script of "/workers/", it answers that one's commands in place of the pages. */
const script = /\/workers\/([\w-]+)\.worker\.js$/.exec(self.location.pathname)?.[1] ?? ''
const converter = pdfTools.find(({ slug, prepare }) => slug === script && prepare)
/** Scripts that have a way of their own to be spoken to. */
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
