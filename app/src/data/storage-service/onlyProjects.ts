import { completeState } from '@/data/createEmptyState'
import { recordsToCopy } from '@/data/projectParts'
import { projects as projectKind } from '@/data/records/projects'
import type { AppState, EntityRecord } from '@/types'
import { mapReferences } from '../mapReferences'
import { createContactImport } from './importContacts'

/**
 * The projects of a state, with what belongs to them and the people whom they name. All else is its owner's alone: their
 * invoices would count as income of whoever imports them, and closed ones stay for good.
 */
export function onlyProjects(state: AppState, current: AppState): AppState {
  const contacts = createContactImport(current, state.contacts)
  const projects = state.projects.map((project) =>
    mapReferences(project, projectKind, 'contacts', contacts.resolve),
  )
  const parts: Record<string, EntityRecord[]> = {}
  for (const { id } of projects) {
    for (const [key, records] of Object.entries(recordsToCopy(state, id)))
      parts[key] = [...(parts[key] ?? []), ...records]
  }
  return completeState({ ...parts, projects, contacts: contacts.added })
}
