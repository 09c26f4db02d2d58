import type { Remote } from 'comlink'
import { readingFile } from '../readingFiles'
import type { PaperJobs } from './paperJobs'

/** How long the worker waits for the next picture. Its library takes a second to start, and some 100 MB. */
const idleMs = 60_000

interface Running {
  worker: Worker
  jobs: Remote<PaperJobs>
  failed: Promise<never>
}

let running: Promise<Running> | null = null
let busy = 0
let timer: ReturnType<typeof setTimeout> | undefined

async function start(): Promise<Running> {
  const { wrap } = await import('comlink')
  const worker = new Worker(readingFile('paper.js'))
  const failed = new Promise<never>((_resolve, reject) => {
    worker.onerror = ({ message }) => {
      running = null
      worker.terminate()
      reject(new Error(message || 'The worker for pictures of paper could not start'))
    }
  })
  failed.catch(() => {}) // Whoever waits for a job hears of it.
  return { worker, jobs: wrap<PaperJobs>(worker), failed }
}

export const canFindPaper = () => typeof Worker !== 'undefined' && typeof OffscreenCanvas !== 'undefined'

/** Finds, straightens and clears up pictures of paper beside the page. */
export async function askPaperWorker<T>(ask: (jobs: Remote<PaperJobs>) => Promise<T>): Promise<T> {
  clearTimeout(timer)
  busy += 1
  try {
    running ??= start()
    const { jobs, failed } = await running
    return await Promise.race([ask(jobs), failed])
  } finally {
    busy -= 1
    if (!busy) timer = setTimeout(stop, idleMs)
  }
}

function stop() {
  void running?.then(({ worker }) => worker.terminate())
  running = null
}
