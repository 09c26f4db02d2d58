import { useMemo } from 'react'
import { getRecord, useRecord } from '@/core/records'
import {
  mayEditShared,
  type ProjectRole,
  type SharedProject,
  sharedProjects,
} from '@/data/records/sharedProjects'

/** What the person at this device may do in a project. */
export interface ProjectAccess {
  /** Several people plan it. */
  isShared: boolean
  role: ProjectRole
  isOwner: boolean
  /** Viewers only read: whatever changes the project is refused, and should not be offered. */
  canEdit: boolean
  canViewBudget: boolean
  canViewAllContracts: boolean
}

/** Whoever keeps a project for themselves may do everything there. */
const ownAccess: ProjectAccess = {
  isShared: false,
  role: 'owner',
  isOwner: true,
  canEdit: true,
  canViewBudget: true,
  canViewAllContracts: true,
}

function accessOf(shared: SharedProject | undefined): ProjectAccess {
  if (!shared) return ownAccess
  const { role, canViewBudget, canViewAllContracts } = shared
  const canEdit = mayEditShared(shared)
  return { isShared: true, role, isOwner: role === 'owner', canEdit, canViewBudget, canViewAllContracts }
}

export const getProjectAccess = (projectId: string): ProjectAccess =>
  accessOf(getRecord(sharedProjects, projectId))

/** What the person may do in a project; all of it where it isn’t shared. */
export function useProjectAccess(projectId: string | undefined): ProjectAccess {
  const shared = useRecord(sharedProjects, projectId ?? '')
  return useMemo(() => accessOf(shared), [shared])
}
