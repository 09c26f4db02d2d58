import { type AddressBook, plainName, rolesOf } from '@/data/contacts'
import { stageOf, summaryOf } from '@/data/projects'
import type { Contact } from '@/data/records/contacts'
import type { Translate } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'

export interface ContactProject {
  project: Project
  role: string
}

/** The projects on which somebody works, the latest first; a house also where it is the production's contact. */
export function projectsOfContact(
  projects: readonly Project[],
  contact: Contact,
  { find }: AddressBook,
  t: Translate,
): ContactProject[] {
  const name = plainName(contact.name)
  return projects
    .filter(({ deletedAt }) => !deletedAt)
    .flatMap((project): ContactProject[] => {
      const crew = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])]
      const member =
        crew.find(({ contactId }) => find(contactId)?.id === contact.id) ??
        crew.find((row) => !row.contactId && name && plainName(row.name) === name)
      if (member) return [{ project, role: rolesOf(member).join(', ') }]
      if (find(project.productionContactId)?.id !== contact.id) return []
      return [{ project, role: t('contacts.productionContact', 'Rental House / Production') }]
    })
    .sort(
      (a, b) => (Date.parse(b.project.lastEdited ?? '') || 0) - (Date.parse(a.project.lastEdited ?? '') || 0),
    )
}

export type ProjectState = 'archived' | 'wrapped' | 'running'

export function stateOfProject(project: Project, today = toIsoDay()): ProjectState {
  if (project.archived) return 'archived'
  return stageOf(summaryOf(project), today) === 'wrapped' ? 'wrapped' : 'running'
}
