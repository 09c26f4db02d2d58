import { useMemo } from 'react'
import { getRecord, useRecord, useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import {
  mayEditShared,
  type ProjectRole,
  type SharedProject,
  sharedProjects,
} from '@/data/records/sharedProjects'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { withFields } from '@/shared/utils/shape'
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

/** The owner of a project whose job they sell: they pay whoever else works there. Undefined where the client does. */
export function employerIn({ id, isSoldByOwner }: Project): string | undefined {
  const shared = getRecord(sharedProjects, id)
  return isSoldByOwner && shared && shared.role !== 'owner' ? shared.ownerUid : undefined
}

/** The name by which somebody has put their own gear on the list. */
const nameOnGear = ({ categories, temporaryGear }: Project, uid: string): string | undefined =>
  [...categories, ...temporaryGear]
    .flatMap(({ items }) => items.flatMap(({ providerAssignments = [] }) => providerAssignments))
    .find(({ ownerUid, ownerName }) => ownerUid === uid && ownerName)?.ownerName

/**
 * The project with whoever pays the person at this device for it: where its owner sells the job, that is the owner, and
 * the client stays theirs alone. Empty where neither crew nor gear names them.
 */
export function withOwnCustomer(project: Project): Project {
  const employer = employerIn(project)
  if (!employer) return project
  const { crew = [], temporaryCrew = [] } = project
  const owner = [...crew, ...temporaryCrew].find(({ uid, linked_user_id }) =>
    [uid, linked_user_id].includes(employer),
  )
  const { productionContactId: _, ...rest } = project
  return { ...rest, client: owner?.company || owner?.name || nameOnGear(project, employer) || '' }
}

/**
 * The project as others than its owner offer it: “My own work” there is that of the owner. Where they are the customer, it
 * is left out, and so is what they have planned to spend.
 */
export function withoutOwnersWork(project: Project): Project {
  if (getProjectAccess(project.id).isOwner) return project
  const isCustomer = employerIn(project) !== undefined
  const crew = project.crew?.flatMap(({ ownLabour, ...member }) => (ownLabour && isCustomer ? [] : member))
  const { budget, ...rest } = project
  return isCustomer ? { ...rest, ...(crew && { crew }) } : withFields(project, { crew })
}

/**
 * A timesheet without the client of whoever has hired the person as who pays for it. Older versions wrote that there, and it
 * stands there where the owner has sold the job only later.
 */
export function withoutForeignClient(sheet: TimesheetProject): TimesheetProject {
  const project = getRecord(projects, sheet.linkedProjectId ?? '')
  const isForeign = !!project && withOwnCustomer(project) !== project
  return isForeign && sheet.productionCompany === project.client ? { ...sheet, productionCompany: '' } : sheet
}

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
