import { reportError } from '@/shared/services/logger'
import { whenIdle } from '@/shared/utils/whenIdle'
import { startTasks } from '../collected'

/** Runs what `onStart` files do. None keeps the first screen or another task waiting. */
export function runStartTasks(): void {
  whenIdle(() => {
    for (const { file, load } of startTasks)
      load()
        .then((task) => task.default())
        .catch((error: unknown) =>
          reportError({ message: `"${file}" failed`, error, source: 'runStartTasks' }),
        )
  })
}
