/// <reference types="vite/client" />
import { generatePdfBlob } from '@/data/pdf'
import { buildPdfSnapshot } from '@/data/pdf/buildPdfSnapshot'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { longProject } from '../../../test/gearListProject'

const translate = (_key: string, text = '') => text
const project = longProject(500, 20)

export interface Measured {
  duration: number
  size: number
  /** The longest time between two frames of the page meanwhile. */
  pause: number
}

async function wholeExport(): Promise<Measured> {
  let pause = 0
  let isRunning = true
  let last = performance.now()
  const watch = () => {
    const now = performance.now()
    pause = Math.max(pause, now - last)
    last = now
    if (isRunning) requestAnimationFrame(watch)
  }
  requestAnimationFrame(watch)
  const start = performance.now()
  const { size } = await generatePdfBlob(project, 'en', translate)
  isRunning = false
  return { duration: performance.now() - start, size, pause }
}

function generatorAlone(): Promise<Measured> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  return new Promise((resolve, reject) => {
    worker.onerror = reject
    worker.onmessage = ({ data }) => {
      worker.terminate()
      resolve({ ...data, pause: 0 })
    }
    worker.postMessage({
      snapshot: buildPdfSnapshot(project, 'en', { t: translate }),
      theme: buildPdfTheme(),
    })
  })
}

Object.assign(window, { wholeExport, generatorAlone })
