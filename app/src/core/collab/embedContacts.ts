import { getRecord, getRecords, updateRecord } from '@/core/records'
import { buildEmbeddedContacts, type EmbeddedContact } from '@/data/normalizers'
import { contacts } from '@/data/records/contacts'
import { projects } from '@/data/records/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { differenceOf } from '@/shared/utils/difference'
import { findContact } from '../contacts/readContacts'

const withoutTime = (list: readonly EmbeddedContact[]) => list.map(({ embeddedAt, ...contact }) => contact)

/**
 * Others have no address book of this person, so a shared project carries the names of whoever supplies its gear and of
 * its crew. Only the person a name came from renews it.
 */
export function embedContacts(projectId: string, uid: string): void {
  const project = getRecord(projects, projectId)
  if (!project) return
  const known = project.embeddedContacts ?? []
  const ofOthers = new Set(
    known.filter(({ sourceUid }) => sourceUid && sourceUid !== uid).map(({ id }) => id),
  )
  // The project may name a contact that went into another: it is called as that one is now.
  const named = getRecords(contacts).map(({ id }) => ({ ...findContact(id), id }))
  const people = [...named, ...getRecords(userRentalHouses)]
  const own = people.filter(({ id }) => !ofOthers.has(id))
  const next = buildEmbeddedContacts(project, own as never, uid)
  if (differenceOf(withoutTime(known), withoutTime(next)))
    updateRecord(projects, projectId, { embeddedContacts: next }, { isAutomatic: true, keepEditTime: true })
}
