import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'
import type { CrewMember } from '@/types'

/** Looks up a text; `translate` of the application is one. */
export type LookUpText = (key: string, fallback: string) => string

/** Trims the members of a crew that is being written; those without any text are dropped. */
export function normalizeCrewDraft(list: unknown): CrewMember[] {
  if (!Array.isArray(list)) return []
  return list.filter(isRecord).flatMap((entry) => {
    const texts = {
      name: trimmedText(entry.name),
      role: trimmedText(entry.role),
      phone: trimmedText(entry.phone),
      email: trimmedText(entry.email),
    }
    if (!Object.values(texts).some(Boolean)) return []
    const contactId = trimmedText(entry.contactId)
    return [{ id: trimmedText(entry.id) || generateId(), ...(contactId && { contactId }), ...texts }]
  })
}

/** The name of the copy of a project: "Shoot (Copy)", then "Shoot (Copy 2)". */
export function buildDuplicateName(
  name: unknown,
  projects: readonly { name?: string }[],
  t: LookUpText,
  defaultNames: ReadonlySet<string> = new Set(),
): string {
  const own = trimmedText(name)
  const base = own && !defaultNames.has(own) ? own : t('project.untitled', 'Untitled project')
  const suffix = t('project.duplicate.suffix', 'Copy')
  const taken = new Set(projects.map((project) => trimmedText(project?.name)))
  for (let copy = 1; ; copy++) {
    const candidate = `${base} (${suffix}${copy > 1 ? ` ${copy}` : ''})`
    if (!taken.has(candidate)) return candidate
  }
}
