import type { JpegLimits } from './drawPicture'
import type { JpegRequest } from './jpeg.worker'

interface Task extends JpegRequest {
  settle: (jpeg: Blob | null) => void
}

const mostWorkers = 6
/** A worker that takes longer for a picture may never answer, and others wait behind it. */
const longestMs = 60_000
/** How long an idle worker waits for the next picture. */
const idleMs = 2000

const waiting: Task[] = []
const idle = new Map<Worker, ReturnType<typeof setTimeout>>()
let count = 0

function end(worker: Worker) {
  idle.delete(worker)
  worker.terminate()
  count -= 1
}

function goOn(worker: Worker) {
  const task = waiting.shift()
  if (!task) return void idle.set(worker, setTimeout(end, idleMs, worker))
  const { settle, ...request } = task
  const giveUp = () => {
    clearTimeout(timer)
    settle(null)
    end(worker)
    if (waiting.length) startWorker()
  }
  const timer = setTimeout(giveUp, longestMs)
  worker.onmessage = ({ data }: MessageEvent<Blob | null>) => {
    clearTimeout(timer)
    settle(data)
    goOn(worker)
  }
  worker.onerror = giveUp
  worker.postMessage(request)
}

function startWorker() {
  count += 1
  goOn(new Worker(new URL('./jpeg.worker.ts', import.meta.url), { type: 'module' }))
}

/** Several pictures at once, and none on the page. Null where it can't be done that way. */
export function convertInWorkers(image: Blob, limits: JpegLimits): Promise<Blob | null> {
  if (typeof Worker === 'undefined' || typeof OffscreenCanvas === 'undefined') return Promise.resolve(null)
  return new Promise((settle) => {
    waiting.push({ image, limits, settle })
    const [free] = idle
    if (free) {
      clearTimeout(free[1])
      idle.delete(free[0])
      goOn(free[0])
    } else if (count < Math.min(mostWorkers, Math.max(1, navigator.hardwareConcurrency - 1))) startWorker()
  })
}
