/*
 * Prepares the data that the PDF is made from: a copy of the project without its history, plus
 * totals and identification. If a context is given, provider names, refusals and contact details
 * are resolved into the copy, so the document can be built without the address book. The project
 * passed in is left unchanged.
 */
import { type AddressBook, clientContactOf } from '@/data/contacts'
import { type ProviderNameContext, refusalText, resolveProviderDisplayName } from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import type { Category, CrewMember, GearItem, Project } from '@/types'
import type { PdfSnapshot } from './snapshotTypes'

/** The row with the names that its providers have now, and what they won't lend. */
export function withProviderNames(item: GearItem, names: ProviderNameContext): GearItem {
  // A row without assignments is returned as the same object.
  if (!Array.isArray(item?.providerAssignments) || !item.providerAssignments.length) return item
  const providerAssignments = item.providerAssignments.map((assignment) =>
    isRecord(assignment)
      ? { ...assignment, _displayName: resolveProviderDisplayName(assignment, names) }
      : assignment,
  )
  const refusal = refusalText(item, names)
  // Papers print the details of a row, or else its notes.
  const details = [refusal, item.details || item.notes].filter(Boolean).join(', ')
  // Details are replaced only if there is a refusal. The notes are then folded in, because details
  // would otherwise hide them.
  return { ...item, providerAssignments, ...(refusal && { details }) }
}

export const withNamedProviders = (categories: readonly Category[] | undefined, names: ProviderNameContext) =>
  (categories ?? []).map((category) => ({
    ...category,
    items: (category.items ?? []).map((item) => withProviderNames(item, names)),
  }))

/** The crew with the numbers that the address book has of them. */
export function reachableCrew(crew: readonly CrewMember[] = [], contacts: AddressBook | undefined) {
  return crew.map((member): CrewMember => {
    // What the member has of their own wins; the address book only fills gaps.
    const contact = contacts?.find(member?.contactId)
    return contact
      ? { ...member, phone: member.phone || contact.phone, email: member.email || contact.email }
      : member
  })
}

/** What the document is made from. Earlier versions stay behind: they would multiply what is copied. */
export function buildPdfSnapshot(
  project: Project,
  locale: string,
  context?: Omit<ProviderNameContext, 'project'>,
): PdfSnapshot {
  const { versionHistory: _history, baseline: _baseline, ...rest } = project
  // The copy is shallow, so its lists must be replaced, not altered in place.
  const copy: Project = { ...rest }
  if (context) {
    const names = { ...context, project: copy }
    copy.categories = withNamedProviders(project.categories, names)
    copy.temporaryGear = withNamedProviders(project.temporaryGear, names)
    const production = context.contacts && clientContactOf(project, context.contacts)
    copy.crew = reachableCrew(project.crew, context.contacts)
    if (production) {
      const { id, name, phone, email } = production
      // Pushing is possible because reachableCrew returned a new array; on the project's own crew
      // it would add the client for good.
      copy.crew.push({ id, name, phone, email })
    }
  }
  // The totals cover the categories only, not the temporary gear.
  const categories = copy.categories ?? []
  return {
    schemaVersion: '1.0',
    documentId: project.id || generateId(),
    createdAtISO: nowIso(),
    locale,
    data: {
      project: copy,
      totals: {
        categories: categories.length,
        items: categories.reduce((sum, { items }) => sum + (items?.length ?? 0), 0),
      },
    },
  }
}
