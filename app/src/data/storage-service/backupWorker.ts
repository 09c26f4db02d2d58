import type { Remote } from 'comlink'
import { type LogEntry, reportError, reportInfo, reportWarn } from '@/shared/services/logger'
import { withWorker } from '@/shared/services/withWorker'

type Jobs = typeof import('./backupJobs')
const repeat = { error: reportError, warn: reportWarn, info: reportInfo }

/** Runs work on backups in a worker, and tells here what that reported. Where there are no workers it runs on the page. */
export async function withBackupJobs<T>(
  use: (jobs: Remote<Jobs> | Jobs) => Promise<T>,
  signal?: AbortSignal,
): Promise<T> {
  signal?.throwIfAborted()
  if (typeof Worker === 'undefined') return use(await import('./backupJobs'))
  return withWorker<Jobs & { finish: () => LogEntry[] }, T>(
    () => new Worker(new URL('./backup.worker.ts', import.meta.url), { type: 'module' }),
    async (jobs) => {
      const result = await use(jobs as Remote<Jobs>)
      for (const { level, message, source, error } of await jobs.finish())
        repeat[level]({ message, source, error })
      return result
    },
    signal,
  )
}
