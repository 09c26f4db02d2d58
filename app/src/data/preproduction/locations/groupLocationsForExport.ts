/*
 * Turns a flat list of places into one ordered list for the export, tagging each entry with the
 * role it plays there. The pairing of masters with their sets comes from groupMasterLocations;
 * this code only flattens it. In the full list, standalones follow after all groups.
 */
import { groupMasterLocations } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'

export interface ExportedLocation {
  kind: 'master' | 'set' | 'standalone'
  location: ShootLocation
}

/** Places in the order of the report: one place, with its sets, or all of them. */
export function groupLocationsForExport(
  mode: 'single' | 'all',
  id: string | null | undefined,
  locations: readonly ShootLocation[],
): ExportedLocation[] {
  const { groups, standalones } = groupMasterLocations(locations)
  const asGroup = ({ master, sets }: (typeof groups)[number]): ExportedLocation[] => [
    { kind: 'master', location: master },
    ...sets.map((location) => ({ kind: 'set' as const, location })),
  ]
  const alone = (location: ShootLocation): ExportedLocation => ({ kind: 'standalone', location })
  // A missing or empty id gives the full list, even in 'single' mode.
  if (mode === 'all' || !id) return [...groups.flatMap(asGroup), ...standalones.map(alone)]
  const group = groups.find(({ master }) => master.id === id)
  // Only a master's id brings sets along. Any other known id yields that place tagged
  // 'standalone', even if it is a set, and an unknown id yields an empty list.
  return group ? asGroup(group) : locations.filter((location) => location.id === id).map(alone)
}
