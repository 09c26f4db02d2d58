import type { Remote } from 'comlink'
import { withWorker } from '@/shared/services/withWorker'

type Jobs = typeof import('./drawingJobs')

/** Draws large pictures while the page stays quick. */
export async function drawInWorker<T>(draw: (jobs: Remote<Jobs> | Jobs) => Promise<T>): Promise<T> {
  if (typeof Worker === 'undefined' || typeof OffscreenCanvas === 'undefined')
    return draw(await import('./drawingJobs'))
  return withWorker<Jobs, T>(
    () => new Worker(new URL('./drawing.worker.ts', import.meta.url), { type: 'module' }),
    draw,
  )
}
