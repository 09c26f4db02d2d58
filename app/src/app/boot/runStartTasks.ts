import { reportError } from '@/shared/services/logger'
import { isCustomerRoute } from '@/shared/utils/isPublicRoute'
import { startTasks } from '../collected'
import { router } from '../routes/AppRoutes'
import { whenPageStands } from '../routes/screens'
import { insideStore } from './insideStore'

const run = () =>
  whenPageStands(() => {
    for (const { file, load } of startTasks) {
      load()
        .then((task) => task.default())
        .catch((error: unknown) =>
          reportError({ message: `"${file}" failed`, error, source: 'runStartTasks' }),
        )
    }
  })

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
