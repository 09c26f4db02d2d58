import { matchPath } from 'react-router'
import { lazyPart } from '@/shared/components/lazyPart'
import type { FeatureRoute } from '@/shared/contexts/registries'
import { pause } from '@/shared/utils/pause'
import { whenIdle } from '@/shared/utils/whenIdle'
import { featureRoutes } from '../collected'
import { loadWorkspaceParts } from '../workspacePartsStore'
import { findRoute } from './routeTable'

async function loadWithTabs(route: FeatureRoute) {
  const [page] = await Promise.all([route.load(), loadWorkspaceParts()])
  return page
}

const partOf = (route: FeatureRoute) =>
  route.hasTabs ? { ...route, load: () => loadWithTabs(route) } : route

/** The pages that features provide, by their path in the route table. */
export const screens = new Map(
  featureRoutes.map((route) => [route.path, lazyPart(route.name, partOf(route))]),
)

/** Around pages for people without an account, who load nothing of it on all others. */
export const PublicLayout = lazyPart('PublicLayout', { load: () => import('../layout/PublicLayout') })

/** How long the frame waits for its page, in milliseconds: on a slow network it shows up alone. */
const longestWait = 200

/** Settles once the page at this address has its code and the long lists that it needs, or could not get them. */
function loadScreen(pathname: string): Promise<unknown> {
  const path = [...screens.keys()].find((candidate) => matchPath(candidate, pathname))
  const loading = [path && screens.get(path)?.preload(), findRoute(pathname)?.bare && PublicLayout.preload()]
  return Promise.all(loading).catch(() => {}) // The page tries again, and says so when it fails.
}

/**
 * Fetches the page at this address while the saved state is read, and afterwards the long lists that it needs. Rendered
 * without them, the page would first show a placeholder, which React then keeps for 300 ms.
 */
export function preloadScreen(pathname: string): Promise<unknown> {
  const settled = loadScreen(pathname)
  // What the build rendered is read meanwhile.
  if (!document.getElementById('boot-shell')) return settled
  return Promise.race([settled, pause(longestWait)])
}

/** On a network that answers nothing, the rest of the application may be on this device. */
const longestPatience = 5000

/** Runs work that nobody waits for: while the open page reads its lists, it would take time from them. */
export function whenPageStands(task: () => void): void {
  const patience = pause(longestPatience)
  void Promise.race([loadScreen(location.pathname), patience]).then(() => whenIdle(task))
}
