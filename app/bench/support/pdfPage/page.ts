/// <reference types="vite/client" />
import { generatePdfBlob } from '@/data/pdf'
import { buildPdfSnapshot } from '@/data/pdf/buildPdfSnapshot'
import { buildPdfTheme } from '@/data/pdf/pdfTheme'
import { longProject } from '../../../test/gearListProject'
import { askWorker } from '../askWorker'
import { watchPauses } from '../watchPauses'

const translate = (_key: string, text = '') => text
const project = longProject(500, 20)

export interface Measured {
  duration: number
  size: number
  /** The longest time between two frames of the page meanwhile. */
  pause: number
}

async function wholeExport(): Promise<Measured> {
  const watch = watchPauses()
  const start = performance.now()
  const { size } = await generatePdfBlob(project, 'en', translate)
  return { duration: performance.now() - start, size, pause: watch.stop() }
}

async function generatorAlone(): Promise<Measured> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  const snapshot = buildPdfSnapshot(project, 'en', { t: translate })
  return { ...(await askWorker<Measured>(worker, { snapshot, theme: buildPdfTheme() })), pause: 0 }
}

Object.assign(window, { wholeExport, generatorAlone })
