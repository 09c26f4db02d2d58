import { getRecord, updateRecord } from '@/core/records'
import { buildEmbeddedContacts, type EmbeddedContact } from '@/data/normalizers'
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
  const find = (id: string) =>
    ofOthers.has(id) ? undefined : (findContact(id) ?? getRecord(userRentalHouses, id))
  const next = buildEmbeddedContacts(project, find, uid)
  if (differenceOf(withoutTime(known), withoutTime(next)))
    updateRecord(projects, projectId, { embeddedContacts: next }, { isAutomatic: true, keepEditTime: true })
}
