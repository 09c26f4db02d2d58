/*
 * Compares the gear list with the device catalogue after edits and writes the issues found into
 * the view's store. The lists and settings pass through useAfterFrame before the effect sees them,
 * while the dismissed ids come straight from the project. Nothing is written until the catalogue
 * is there.
 */
import { useEffect } from 'react'
import type { CompatibilityIssue } from '@/data/devices'
import { listMisfits } from '@/data/projects'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useAfterFrame } from '@/shared/hooks/ui/useAfterFrame'
import type { Category } from '@/types'
import { useGearList, useHolder } from '../gearListView'

const noCategories: readonly Category[] = []

/** Keeps the view's warnings in line with the list; the check runs behind the edit that it looks at. */
export function useCompatibilityCheck(): void {
  const { view } = useGearList()
  const { deviceCatalog } = useDeviceContext()
  const project = useHolder((project) => project)
  const categories = useAfterFrame(project?.categories ?? noCategories)
  const temporaryGear = useAfterFrame(project?.temporaryGear ?? noCategories)
  const settings = useAfterFrame(project?.settings)
  const compatibilityDismissedIds = project?.compatibilityDismissedIds
  useEffect(() => {
    if (!deviceCatalog) return
    const issues = listMisfits(
      { categories: [...categories], temporaryGear: [...temporaryGear], settings, compatibilityDismissedIds },
      deviceCatalog,
    )
    // Each run builds new issue objects, so they are compared by content. Returning the old state
    // when nothing differs spares the store's subscribers a needless update.
    const contentOf = (list: readonly CompatibilityIssue[]) =>
      JSON.stringify(
        list.map(({ id, sourceItem, messageKey, details }) => [id, sourceItem.name, messageKey, details]),
      )
    view.setState((state) => (contentOf(issues) === contentOf(state.issues) ? state : { issues }))
  }, [categories, temporaryGear, settings, deviceCatalog, compatibilityDismissedIds, view])
}
