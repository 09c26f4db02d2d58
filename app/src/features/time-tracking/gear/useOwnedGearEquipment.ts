/*
 * Finds which pieces of the person's own gear are assigned to items in the project of a timesheet.
 * It walks from the linked project through categories and items to the provider assignments,
 * collects the ids, and looks each one up in the given gear.
 */
import { useMemo } from 'react'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Project } from '@/types'

/**
 * Only assignments of these types count as own gear. Others are passed over even if they carry an
 * id.
 */
const ownTypes = ['owned_user', 'owned_contact', 'owned']

export interface EquipmentItem {
  ownedGearItemId: string
  name: string
  dailyRate: number
}

interface EquipmentSources {
  timesheetProject: TimesheetProject | null | undefined
  projects: readonly Project[]
  ownedGear: readonly OwnedGearItem[]
}

/** The own gear that is on the gear list of a timesheet's project. */
export function useOwnedGearEquipment({ timesheetProject, projects, ownedGear }: EquipmentSources) {
  const linkedId = timesheetProject?.linkedProjectId
  const project = projects.find(({ id }) => id === linkedId)
  const equipmentItems = useMemo((): EquipmentItem[] => {
    // Also the result for a timesheet without a link, or with one whose project is not among those
    // given.
    if (!project || !ownedGear.length) return []
    const ids = project.categories.flatMap(({ items }) =>
      items.flatMap(({ providerAssignments = [] }) =>
        providerAssignments.flatMap(({ type, ownedGearItemId }) =>
          ownTypes.includes(type) && ownedGearItemId ? [ownedGearItemId] : [],
        ),
      ),
    )
    // The same piece can be assigned to several items, but is listed once. An id without matching
    // gear is dropped.
    return [...new Set(ids)].flatMap((id) => {
      const item = ownedGear.find((candidate) => candidate.id === id)
      if (!item) return []
      const { name, label, model, list_price_per_day } = item
      return [
        {
          ownedGearItemId: id,
          name: name || label || model || 'Unknown',
          dailyRate: list_price_per_day ?? 0,
        },
      ]
    })
  }, [project, ownedGear])
  return { equipmentItems }
}
