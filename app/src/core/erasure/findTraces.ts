import { countContactInvoiceBankLinks } from '@/core/banking'
import { getProjectAccess } from '@/core/collab'
import { findContact } from '@/core/contacts'
import { loadWholeState } from '@/core/records'
import {
  type AllPapers,
  eraseFromProject,
  type NamedPaper,
  type Person,
  papersOf,
  personOf,
} from '@/data/erasure'
import type { Contact } from '@/data/records/contacts'
import type { Project } from '@/types'

/** Where somebody stands. */
export interface Traces {
  person: Person
  /** The user's own projects, which forget them. */
  projects: readonly Project[]
  /** How many call sheets of these name them. */
  sheetCount: number
  /** Projects of others, who decide there. */
  foreignProjects: readonly Project[]
  papers: readonly NamedPaper[]
  /** Payments that belong to their invoices. */
  bankLineCount: number
}

const countSheets = (project: Project, left: Project): number =>
  (project.callSheets ?? []).filter((sheet, index) => sheet !== left.callSheets?.[index]).length

/** Looks through everything on this device, also long lists. */
export async function findTraces(contact: Contact): Promise<Traces> {
  const state = (await loadWholeState())()
  const person = personOf(contact, state.contacts, findContact)
  const found = state.projects.flatMap((project) => {
    const left = eraseFromProject(project, person)
    return left === project ? [] : [{ project, left }]
  })
  const isOwn = ({ project }: { project: Project }) => getProjectAccess(project.id).isOwner
  const own = found.filter(isOwn)
  const ids = state.contacts.filter(({ id }) => person.isContact(id)).map(({ id }) => id)
  const links = await Promise.all(ids.map(countContactInvoiceBankLinks))
  return {
    person,
    projects: own.map(({ project }) => project),
    sheetCount: own.reduce((sum, { project, left }) => sum + countSheets(project, left), 0),
    foreignProjects: found.filter((entry) => !isOwn(entry)).map(({ project }) => project),
    papers: papersOf(person, state as AllPapers),
    bankLineCount: links.reduce((sum, count) => sum + count, 0),
  }
}
