import { reportError } from '@/shared/services/logger'
import { isCustomerRoute } from '@/shared/utils/isPublicRoute'
import { isChunkFailure } from '@/shared/utils/lazyWithRetry'
import { nextTry } from '@/shared/utils/nextTry'
import { router } from '../routes/AppRoutes'
import { whenPageStands } from '../routes/screens'
import { insideStore } from './insideStore'

/** Whoever loses the network on a first visit gets these files, sync among them, once it is back. */
async function fetchFile<T>(load: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await load()
    } catch (error) {
      if (!isChunkFailure(error)) throw error
      await nextTry()
    }
  }
}

async function runOne(file: string, load: () => Promise<{ default: () => unknown }>) {
  try {
    const task = await fetchFile(load)
    await task.default()
  } catch (error) {
    reportError({ message: `"${file}" failed`, error, source: 'runStartTasks' })
  }
}

const runAll = async () => {
  const { startTasks } = await fetchFile(() => import('../startTasks'))
  for (const [file, load] of Object.entries(startTasks)) void runOne(file, load)
}

const run = () => whenPageStands(() => void runOne('startTasks.ts', async () => ({ default: runAll })))

/** Runs what `onStart` files do. None keeps the first screen or another task waiting, nor a customer with a link. */
export function runStartTasks(): void {
  if (insideStore.getState()) {
    run()
    return
  }
  const stop = router.subscribe(({ location }) => {
    if (isCustomerRoute(location.pathname)) return
    stop()
    insideStore.setState(true, true)
    run()
  })
}
