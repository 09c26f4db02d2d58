/*
 * Lists everybody who supplies the permanent gear once, with name and colour, by walking the rows
 * and keeping the first assignment for each `providerAssignmentKey`.
 */
import type { Project } from '@/types'
import { colorForProvider, projectProviderColors } from './providerColors'
import { type ProviderNameContext, providerAssignmentKey, resolveProviderDisplayName } from './providers'

export interface ProviderLegendEntry {
  key: string
  type: string
  name: string
  color: string
}

/** Everybody who supplies gear of the permanent list, in the order of their first item. */
export function buildProviderLegend({
  project,
  ...names
}: Omit<ProviderNameContext, 'project'> & { project: Project }): ProviderLegendEntry[] {
  const uid = names.currentUserUid
  // Worked out once for the whole project, dated gear included, so that a provider has the same
  // colour here as elsewhere in it.
  const colors = projectProviderColors(project, uid)
  const entries = new Map<string, ProviderLegendEntry>()
  for (const { items } of project.categories) {
    for (const { providerAssignments } of items) {
      for (const assignment of providerAssignments ?? []) {
        const key = providerAssignmentKey(assignment)
        // A gap among the assignments has no key and is skipped. For a known key the first entry
        // stays, which also fixes the order, as a Map keeps that of insertion.
        if (key === undefined || entries.has(key)) continue
        entries.set(key, {
          key,
          type: assignment.type,
          name: resolveProviderDisplayName(assignment, { project, ...names }),
          color: colorForProvider(colors, assignment, uid),
        })
      }
    }
  }
  return [...entries.values()]
}
