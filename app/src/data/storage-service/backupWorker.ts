import type { Remote } from 'comlink'
import { type LogEntry, reportError, reportInfo, reportWarn } from '@/shared/services/logger'

type Jobs = typeof import('./backupJobs')
const repeat = { error: reportError, warn: reportWarn, info: reportInfo }

/**
 * Runs work on backups in a worker of its own, which ends with it and gives its memory back. Where there are
 * no workers it runs on the page. Aborting ends the worker; the promise then rejects with the signal's reason.
 */
export async function withBackupJobs<T>(
  use: (jobs: Remote<Jobs> | Jobs) => Promise<T>,
  signal?: AbortSignal,
): Promise<T> {
  const { wrap } = await import('comlink')
  signal?.throwIfAborted()
  if (typeof Worker === 'undefined') return use(await import('./backupJobs'))
  const worker = new Worker(new URL('./backup.worker.ts', import.meta.url), { type: 'module' })
  const jobs = wrap<Jobs & { finish: () => LogEntry[] }>(worker)
  // A worker that does not start answers no call, so its failure has to end the waiting.
  const failed = new Promise<never>((_resolve, reject) => {
    worker.onerror = (event) => reject(new Error(event.message || 'The backup worker could not start'))
    signal?.addEventListener('abort', () => reject(signal.reason), { once: true })
  })
  try {
    const result = await Promise.race([use(jobs), failed])
    for (const { level, message, source, error } of await jobs.finish())
      repeat[level]({ message, source, error })
    return result
  } finally {
    worker.terminate()
  }
}
