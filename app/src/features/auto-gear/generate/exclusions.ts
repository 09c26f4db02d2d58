/*
 * Reads and changes the list of gear that rules must not add to a project. The stored value is
 * checked entry by entry on reading, and both changes build on that reading, so malformed entries
 * vanish with the next change. Each change returns a new project.
 */
import { isRecord, nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

interface Exclusion {
  itemName: string
  addedAt?: string
}

/** Gear that rules must not add to a project. */
export const exclusionsOf = ({ autoGearExclusions }: Project): Exclusion[] =>
  (Array.isArray(autoGearExclusions) ? autoGearExclusions : []).filter(
    (entry): entry is Exclusion => isRecord(entry) && typeof entry.itemName === 'string',
  )

export const excludeGear = (project: Project, itemName: string): Project => ({
  ...project,
  autoGearExclusions: [...exclusionsOf(project), { itemName, addedAt: nowIso() }],
})

export const includeGear = (project: Project, itemName: string): Project => ({
  ...project,
  autoGearExclusions: exclusionsOf(project).filter((entry) => entry.itemName !== itemName),
})
