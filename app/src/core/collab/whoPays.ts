import { getRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { withFields } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { getProjectAccess } from './projectAccess'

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
