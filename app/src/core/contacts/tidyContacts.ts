import { getProjectAccess } from '@/core/collab'
import { getRecords, updateRecords } from '@/core/records'
import type { Changes } from '@/data/changes'
import { autoLinkCrewToContacts, clientNameOf, planContactDedupe } from '@/data/contacts'
import { contactMergeMap } from '@/data/records/contactMergeMap'
import { contacts } from '@/data/records/contacts'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { mergeContacts } from './contactStore'
import { getAddressBook, getContacts } from './readContacts'
import { readSeparateContacts } from './separateContacts'

/**
 * Links crew that was typed by hand to the contact that is meant. Projects of others are left alone: everybody has an
 * address book of their own.
 */
export function linkCrewToContacts(): void {
  const { updated } = autoLinkCrewToContacts(
    getRecords(projects).filter(({ id }) => getProjectAccess(id).isOwner),
    getContacts(),
  )
  const byId = new Map(updated.map((project) => [project.id, project]))
  if (byId.size) {
    updateRecords(projects, (all) => all.map((project): Project => byId.get(project.id) ?? project), {
      isAutomatic: true,
    })
  }
}

/** Older projects know the contact of a quote's customer, and no client. */
export function nameClients(): void {
  const { find } = getAddressBook()
  updateRecords(
    projects,
    (all) =>
      all.map((project): Project => {
        const contact = project.client ? undefined : find(project.productionContactId)
        return contact && getProjectAccess(project.id).isOwner
          ? { ...project, client: clientNameOf(contact) }
          : project
      }),
    { isAutomatic: true, keepEditTime: true },
  )
}

/** Joins contacts that are surely one person, such as the user's own from two devices. */
export async function mergeSureDoubles(): Promise<{ count: number; changes: Changes }> {
  const plan = planContactDedupe(getRecords(contacts), {
    contactMergeMap: getRecords(contactMergeMap),
    areSeparate: readSeparateContacts(),
  })
  return { count: plan.idMap.size, changes: plan.ops.length ? await mergeContacts(plan) : [] }
}
