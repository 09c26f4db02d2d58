import type { Project, ProviderAssignment } from '@/types'
import {
  colorForKey,
  type ProviderNameContext,
  providerAssignmentKey,
  resolveProviderDisplayName,
} from './providers'

export interface ProviderLegendEntry {
  key: string
  type: string
  name: string
  color: string
}

/** What the colour of a provider is made of. */
export function providerColorSeed(assignment: ProviderAssignment): string {
  const { type, rentalHouseIds, crewMemberId, ownerUid } = assignment
  const { _sharedFromUserId, _sharedFromName, _sourceLabel } = assignment
  if (type === 'rental') return rentalHouseIds?.[0] || 'rental'
  if (type === 'crewmember') return crewMemberId || 'crewmember'
  if (type === 'shared_connected_crew') return _sharedFromUserId || _sharedFromName || 'shared'
  if (type === 'owned_contact') return ownerUid || _sourceLabel || 'owned-contact'
  return ownerUid || 'owned-user'
}

/** Everybody who supplies gear of the permanent list, in the order of their first item. */
export function buildProviderLegend({
  project,
  ...names
}: Omit<ProviderNameContext, 'project'> & { project: Project }): ProviderLegendEntry[] {
  const entries = new Map<string, ProviderLegendEntry>()
  for (const { items } of project.categories)
    for (const { providerAssignments } of items)
      for (const assignment of providerAssignments ?? []) {
        const key = providerAssignmentKey(assignment)
        if (key === undefined || entries.has(key)) continue
        entries.set(key, {
          key,
          type: assignment.type,
          name: resolveProviderDisplayName(assignment, { project, ...names }),
          color: colorForKey(providerColorSeed(assignment)),
        })
      }
  return [...entries.values()]
}
