import { summaryOf } from '@/data/projects'
import type { Project } from '@/types'

/** A budget with the days over which it is spent; none without either. */
export function planOf(project: Project, budget: number) {
  const { firstDay: first, days } = summaryOf(project)
  return first && budget > 0 ? [{ budget, first, last: first + days.length - 1 }] : []
}
