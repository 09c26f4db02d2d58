import { reportError } from '@/shared/services/logger'
import { isCustomerRoute } from '@/shared/utils/isPublicRoute'
import { whenIdle } from '@/shared/utils/whenIdle'
import { startTasks } from '../collected'
import { router } from '../routes/AppRoutes'

/** Settles once somebody is in the application itself. */
const whenInside = () =>
  new Promise<void>((resolve) => {
    const look = (path: string) => {
      if (isCustomerRoute(path)) return
      stop()
      resolve()
    }
    const stop = router.subscribe(({ location }) => look(location.pathname))
    look(router.state.location.pathname)
  })

/** Runs what `onStart` files do. None keeps the first screen or another task waiting, nor a customer with a link. */
export async function runStartTasks(): Promise<void> {
  await whenInside()
  whenIdle(() => {
    for (const { file, load } of startTasks)
      load()
        .then((task) => task.default())
        .catch((error: unknown) =>
          reportError({ message: `"${file}" failed`, error, source: 'runStartTasks' }),
        )
  })
}
