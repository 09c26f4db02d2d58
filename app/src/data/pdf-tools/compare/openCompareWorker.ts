/** Starts a worker that keeps both files open, to show their pages: whoever opened it ends it. */
export const openCompareWorker = (): Worker =>
  new Worker(new URL('./compare.worker.ts', import.meta.url), { type: 'module' })
