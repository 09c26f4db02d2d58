import {
  addRecord,
  getRecord,
  getRecords,
  inOneStep,
  loadWholeState,
  removeRecord,
  updateRecord,
  updateRecords,
} from '@/core/records'
import type { Changes } from '@/data/changes'
import {
  contactIdsReferencedByProject,
  type DedupePlan,
  fullestNamed,
  isCompany,
  mergeContactFields,
  plainName,
  withClientName,
  withContactEdit,
} from '@/data/contacts'
import { mapReferences } from '@/data/mapReferences'
import { isLiveProject } from '@/data/projects'
import type { RecordList, References } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { contactMergeMap } from '@/data/records/contactMergeMap'
import { type Contact, contacts } from '@/data/records/contacts'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { getAddressBook } from './readContacts'

/** No project's undo history takes these steps: `takeBack` undoes them from where they were made. */
const apart = { isAutomatic: true }

/** Stores a new contact. */
export const addContact = (fields: Omit<Contact, 'id'> & { id?: string }): Contact =>
  addRecord(contacts, fields, apart)

/** Stores many contacts as one step and one save. */
export const addContacts = (people: readonly Omit<Contact, 'id'>[]): Changes =>
  inOneStep(() => {
    for (const person of people) addContact(person)
  }, apart)

/** Renames a company at its people, who hold its name. */
function renameAtPeople(before: Contact, after: Contact) {
  const old = plainName(before.name)
  if (!isCompany(after) || !old || before.name === after.name) return
  updateRecords(
    contacts,
    (all) =>
      all.map(
        (person): Contact =>
          plainName(person.company) === old ? { ...person, company: after.name } : person,
      ),
    apart,
  )
}

type ContactEdit = Partial<Omit<Contact, 'id'>> | ((contact: Contact) => Contact)

/** Edits contacts, together with what projects and other contacts say of them. Answers what was changed. */
export function updateContacts(ids: readonly string[], edit: ContactEdit): Changes {
  return inOneStep(() => {
    const edits: [Contact, Contact][] = []
    for (const id of ids) {
      const before = getRecord(contacts, id)
      const after = updateRecord(contacts, id, edit, apart)
      if (before && after && before !== after) edits.push([before, after])
    }
    for (const [before, after] of edits) renameAtPeople(before, after)
    const book = getAddressBook()
    updateRecords(
      projects,
      (all) =>
        all.map(
          (project): Project =>
            edits.reduce(
              (current, [before, after]) => withContactEdit(current, before, after, book),
              project,
            ),
        ),
      apart,
    )
  }, apart)
}

/** Edits one contact, as `updateContacts` does. */
export const updateContact = (id: string, edit: ContactEdit): Changes => updateContacts([id], edit)

/** Takes contacts out of the address book; projects keep the names that they hold. */
export const deleteContacts = (ids: readonly string[]): Changes =>
  inOneStep(() => {
    for (const id of ids) removeRecord(contacts, id, apart)
  }, apart)

export interface ContactUses {
  projects: readonly Project[]
  /** Sub-rentals to one of these contacts. */
  rentalCount: number
  /** Rental houses at which they are the person to ask for. */
  houses: readonly string[]
}

/** Where contacts are needed: worth knowing before they are deleted. */
export function findContactUses(ids: readonly string[]): ContactUses {
  const meant = new Set<string | undefined>(ids)
  const { find } = getAddressBook()
  const isMeant = (id: string | null | undefined) => meant.has(find(id)?.id)
  return {
    projects: getRecords(projects)
      .filter(isLiveProject)
      .filter((project) => [...contactIdsReferencedByProject(project)].some(isMeant)),
    rentalCount: getRecords(rentalTransactions).filter(({ contact_id }) => isMeant(contact_id)).length,
    houses: getRecords(userRentalHouses).flatMap(({ contact_id, name }) => (isMeant(contact_id) ? name : [])),
  }
}

const ownKinds: readonly string[] = [contacts.key, contactMergeMap.key]

/**
 * Joins contacts that are one person. Those that go stay stored, marked, and everything that named them names the one
 * that stays; what no longer changes keeps the old id. `takeBack` of the answer undoes it all. `chosen` is what somebody
 * has decided where they differed.
 */
export async function mergeContacts(
  { ops, idMap }: DedupePlan,
  chosen: Partial<Omit<Contact, 'id'>> = {},
): Promise<Changes> {
  await loadWholeState()
  const merged_at = nowIso()
  const resolve = (id: string) => idMap.get(id) ?? id
  return inOneStep(() => {
    const renamed: [Contact, Contact][] = []
    for (const { survivorId, sourceIds } of ops) {
      const sources = sourceIds.flatMap((id) => getRecord(contacts, id) ?? [])
      const survivor = updateRecord(
        contacts,
        survivorId,
        (current) => sources.reduce(mergeContactFields, current),
        apart,
      )
      for (const source of sources) {
        if (!survivor) continue
        renameAtPeople(source, survivor)
        renamed.push([source, survivor])
      }
      for (const { id } of sources) {
        updateRecord(contacts, id, { merged: true, mergedInto: survivorId }, apart)
        removeRecord(contactMergeMap, id, apart)
        addRecord(contactMergeMap, { id, from_contact_id: id, to_contact_id: survivorId, merged_at }, apart)
      }
    }
    for (const kind of recordKinds.values()) {
      if (kind.shape !== 'list' || kind.staysHere || ownKinds.includes(kind.key)) continue
      // Gear of a crew member names their row in the crew; older gear names the contact.
      const references: References = {
        ...kind.refersTo,
        ...('crewMemberId' in (kind.refersTo ?? {}) && { crewMemberId: contacts.key }),
      }
      updateRecords(
        kind as RecordList<{ id: string }>,
        (records) => records.map((record) => mapReferences(record, kind, contacts.key, resolve, references)),
        { ...apart, skipLocked: true, keepEditTime: true },
      )
    }
    const book = getAddressBook()
    const nameClient = (project: Project) =>
      renamed.reduce((current, [before, after]) => withClientName(current, before, after, book), project)
    updateRecords(projects, (all) => all.map(nameClient), { ...apart, keepEditTime: true })
    for (const { survivorId, sourceIds } of ops) {
      const survivor = getRecord(contacts, survivorId)
      const sources = sourceIds.flatMap((id) => getRecord(contacts, id) ?? [])
      if (survivor) updateContact(survivorId, { name: fullestNamed(survivor, sources).name, ...chosen })
    }
  }, apart)
}
