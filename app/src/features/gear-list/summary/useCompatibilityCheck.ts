import { useDeferredValue, useEffect } from 'react'
import { useAppState } from '@/core/state'
import { checkGearCompatibility } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { Category } from '@/types'
import type { GearListStore } from '../gearListView'

const noCategories: readonly Category[] = []
const noIds: readonly string[] = []

/** Keeps the view's warnings in line with the list; the check runs behind the edit that it looks at. */
export function useCompatibilityCheck(projectId: string, view: GearListStore): void {
  const { deviceCatalog } = useDeviceContext()
  const project = useAppState(({ projects }) => projects.find(({ id }) => id === projectId))
  const categories = useDeferredValue(project?.categories ?? noCategories)
  const temporaryGear = useDeferredValue(project?.temporaryGear ?? noCategories)
  const dismissedIds = (project?.compatibilityDismissedIds as readonly string[] | undefined) ?? noIds
  useEffect(() => {
    if (!deviceCatalog) return
    const report = checkGearCompatibility([...categories, ...temporaryGear], deviceCatalog, dismissedIds)
    const issues = report.issues.filter(({ dismissed }) => !dismissed)
    view.setState((state) =>
      issues.map(({ id }) => id).join() === state.issues.map(({ id }) => id).join() ? state : { issues },
    )
  }, [categories, temporaryGear, deviceCatalog, dismissedIds, view])
}
