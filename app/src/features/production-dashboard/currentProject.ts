import { summaryOf } from '@/data/projects'
import type { Project } from '@/types'

/** The production that is shot now, else the next one, else the last. */
export function currentProject(projects: readonly Project[], today: string): Project | undefined {
  const ahead = projects.flatMap((project) => {
    // Between two blocks of one production others are shot.
    const next = summaryOf(project).shootingDays.find((day) => day >= today)
    return next ? [{ project, next }] : []
  })
  const [first] = ahead.sort((one, other) => one.next.localeCompare(other.next))
  return first?.project ?? projects[0]
}
