import { useMemo } from 'react'
import { getRecord, useRecord, useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import {
  mayEditShared,
  type ProjectRole,
  type SharedProject,
  sharedProjects,
} from '@/data/records/sharedProjects'
import type { CrewMember, Project } from '@/types'

/** What the person at this device may do in a project. */
export interface ProjectAccess {
  /** Whether several people plan the project. */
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

const withoutDayRates = <Member extends CrewMember>(crew: readonly Member[] | undefined) =>
  crew?.map(({ dayRate: _hidden, ...member }) => member as Member)

/** Hides day rates from papers: those from before budgets had a right of their own are still on a member's device. */
export function withVisibleRates(
  project: Project,
  canViewBudget = getProjectAccess(project.id).canViewBudget,
): Project {
  if (canViewBudget) return project
  const { crew, temporaryCrew } = project
  return { ...project, crew: withoutDayRates(crew), temporaryCrew: withoutDayRates(temporaryCrew) }
}

/** What the person may do in a project; all of it where it isn’t shared. */
export function useProjectAccess(projectId: string | undefined): ProjectAccess {
  const shared = useRecord(sharedProjects, projectId ?? '')
  return useMemo(() => accessOf(shared), [shared])
}

/** Where something can be put from another page: projects that run and that the person may change, the latest first. */
export function useProjectsToChange(): readonly Project[] {
  const all = useRecords(projects)
  const shared = useRecords(sharedProjects)
  return useMemo(() => {
    const readOnly = new Set(shared.filter((one) => !mayEditShared(one)).map(({ id }) => id))
    return all
      .filter(({ id, archived, deletedAt }) => !archived && !deletedAt && !readOnly.has(id))
      .sort((a, b) => (b.lastEdited ?? '').localeCompare(a.lastEdited ?? ''))
  }, [all, shared])
}

/** The projects whose budget the person may not see: what those cost is unknown here, and not nothing. */
export function useHiddenBudgets(): ReadonlySet<string> {
  const shared = useRecords(sharedProjects)
  return useMemo(
    () => new Set(shared.filter(({ canViewBudget }) => !canViewBudget).map(({ id }) => id)),
    [shared],
  )
}
