import type { Project } from '@/types'
import { slugify } from './slugify'

export const slugifyProjectName = (name: string | null | undefined): string => slugify(name, 80) || 'project'

/** A name for addresses that no other project has; those in the trash count, since they can return. */
export function freeSlug(name: string, projects: readonly Project[]): string {
  const base = slugifyProjectName(name)
  const taken = new Set(projects.map(({ slug }) => slug))
  let slug = base
  for (let number = 2; taken.has(slug); number++) slug = `${base}-${number}`
  return slug
}
