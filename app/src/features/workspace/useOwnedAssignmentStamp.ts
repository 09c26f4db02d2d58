import { useEffect, useRef } from 'react'
import { isOwnMailName } from '@/core/companies'
import type { ProjectWriteOptions } from '@/core/projects'
import { makeOwnerStamp, renameOwner, stampOwnedAssignments } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Project } from '@/types'

interface OwnedAssignmentStampOptions {
  project: Project | undefined
  ownedGear: readonly OwnedGearItem[]
  updateProject: (id: string, update: (project: Project) => Project, options?: ProjectWriteOptions) => unknown
  isHydrated?: boolean
  enabled?: boolean
  currentUserUid?: string | null
  currentUserName?: string | null
}

/**
 * Names the signed-in user as owner of the own gear in a project, once for each list of owned gear.
 * Without it a collaborator would read "owned" as their own.
 */
export function useOwnedAssignmentStamp({
  project,
  ownedGear,
  updateProject,
  isHydrated = true,
  enabled = true,
  currentUserUid,
  currentUserName,
}: OwnedAssignmentStampOptions): void {
  const applied = useRef(new Map<string, readonly OwnedGearItem[]>())
  useEffect(() => {
    const stamp = makeOwnerStamp(currentUserUid, currentUserName)
    if (!enabled || !isHydrated || !project?.id || !stamp || !ownedGear.length) return
    if (applied.current.get(project.id) === ownedGear) return
    const ids = new Set(ownedGear.map(({ id }) => id))
    const withOwner = (current: Project) => stampOwnedAssignments(current, ids, stamp)
    if (withOwner(project) === project) return
    applied.current.set(project.id, ownedGear)
    updateProject(project.id, withOwner, { skipHistory: true })
  }, [project, ownedGear, updateProject, isHydrated, enabled, currentUserUid, currentUserName])

  // An account bears the beginning of its mail address until somebody tells their name.
  useEffect(() => {
    const stamp = makeOwnerStamp(currentUserUid, currentUserName)
    if (!enabled || !isHydrated || !project?.id || !stamp) return
    const withName = (current: Project) => renameOwner(current, stamp, isOwnMailName)
    if (withName(project) !== project) updateProject(project.id, withName, { skipHistory: true })
  }, [project, updateProject, isHydrated, enabled, currentUserUid, currentUserName])
}
