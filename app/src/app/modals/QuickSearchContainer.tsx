/*
 * Opens the quick switcher on the event 'quick-search:open'. The place is read once, at that
 * moment, and kept in state: it tells the switcher what it was opened over, and goes along as
 * `cameFrom` when somebody moves on. Setting it to null closes the switcher.
 */
import { Suspense, useEffect, useState } from 'react'
import { getAppState } from '@/core/state'
import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { OpenPlace } from '../quick-switcher/useCommands'
import { router } from '../routes/AppRoutes'

const QuickSwitcher = lazyWithRetry(() => import('../quick-switcher/QuickSwitcher'), {
  componentName: 'QuickSwitcher',
})

function findPlace(): OpenPlace {
  const { matches, location } = router.state
  // The last match is the innermost route, and React Router gives it the params of its parents
  // too.
  const { projectId, slug } = matches.at(-1)?.params ?? {}
  const key = projectId ?? slug
  // Either param may hold an id or a slug, so both are compared. Without a param, or without a
  // matching project, `project` ends up null.
  const project = key && getAppState().projects.find((entry) => entry.id === key || entry.slug === key)
  return {
    pathname: location.pathname,
    project: project
      ? {
          id: project.id,
          name: project.name || translate('project.untitled', 'Untitled project'),
          isActive: !project.archived && !project.deletedAt,
        }
      : null,
  }
}

export default function QuickSearchContainer() {
  const [place, setPlace] = useState<OpenPlace | null>(null)
  useEffect(() => eventBus.subscribe('quick-search:open', () => setPlace(findPlace())), [])
  return (
    place && (
      <Suspense fallback={null}>
        <QuickSwitcher
          place={place}
          onClose={() => setPlace(null)}
          onGo={(to) => void router.navigate(to, { state: { cameFrom: place.pathname } })}
        />
      </Suspense>
    )
  )
}
