import type { Changes } from '@/data/changes'
import { type asClient, clientNameOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { projects } from '@/data/records/projects'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { isSameName } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { findContact } from '../contacts'
import { addFollower, getRecords, updateRecord } from '../records'

type Client = ReturnType<typeof asClient>

/** Papers and projects may know a client by their name alone, from before somebody noted them as a contact. */
export const isClient = (
  { client, productionContactId }: Client,
  name: string | undefined,
  contact: Contact | undefined,
): boolean => {
  if (!contact) return isSameName(name, client)
  return productionContactId
    ? contact.id === productionContactId
    : [contact.name, clientNameOf(contact)].some((called) => isSameName(called, client))
}

/** Bills the timesheets of a project to another client. Where somebody has chosen one for them, that stays. */
export function leadTimesheets(projectId: string, before: Client, after: Client): void {
  for (const { id, linkedProjectId, productionCompany, customerContactId } of getRecords(timesheetProjects)) {
    if (linkedProjectId === projectId && isClient(before, productionCompany, findContact(customerContactId)))
      updateRecord(timesheetProjects, id, {
        productionCompany: after.client,
        customerContactId: after.productionContactId || null,
      })
  }
}

const clientOf = ({ client = '', productionContactId = '' }: Project): Client => ({
  client,
  productionContactId,
})

function follow(changes: Changes): void {
  for (const { id, before, after } of changes) {
    if (!before || !after) continue
    const [was, is] = [before, after].map((project) => clientOf(project as Project)) as [Client, Client]
    if (was.client !== is.client || was.productionContactId !== is.productionContactId)
      leadTimesheets(id, was, is)
  }
}

/** Makes timesheets go with their project to its next client, from now on and in the step that names them. */
export const followClient = (): (() => void) => addFollower({ keys: [projects.key], follow })
