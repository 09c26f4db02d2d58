import type { Project } from '@/types'

const projectPath = /^\/(?:project|p)\/([^/?#]+)/

/** The project whose page is open, or else the one edited last; one from the archive only where there is no other. */
export function projectForTour(address: string, projects: readonly Project[]): Project | undefined {
  const key = projectPath.exec(address)?.[1]
  const open = key && projects.find(({ id, slug }) => [id, slug].includes(decodeURIComponent(key)))
  if (open) return open
  return projects
    .filter(({ deletedAt }) => !deletedAt)
    .toSorted(
      (a, b) =>
        Number(Boolean(a.archived)) - Number(Boolean(b.archived)) ||
        (b.lastEdited ?? '').localeCompare(a.lastEdited ?? ''),
    )[0]
}

/** Where a step begins; null while there is no project for it. */
export function addressForStep(route: string, project: Project | undefined): string | null {
  if (!route.includes(':projectId')) return route
  return project ? route.replace(':projectId', encodeURIComponent(project.id)) : null
}

/** Whether an open address shows that page; what else it says, such as a filter, may differ. */
export function isAtAddress(wanted: string, open: string, project: Project | undefined): boolean {
  const parse = (address: string) => {
    const url = new URL(address, 'https://kelvora.invalid')
    const isProject = project && [project.id, project.slug].includes(projectPath.exec(address)?.[1])
    return { page: isProject ? project.id : url.pathname, query: url.searchParams }
  }
  const there = parse(wanted)
  const here = parse(open)
  return there.page === here.page && [...there.query].every(([name, value]) => here.query.get(name) === value)
}
