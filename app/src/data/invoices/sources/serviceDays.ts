import { listShootingDays } from '@/data/projects'
import type { Invoice } from '@/data/records/invoices'
import type { Project } from '@/types'

/** When a project's gear and crew were there. */
export function serviceDaysOfProject(
  project: Project,
): Pick<Invoice, 'leistungsdatumStart' | 'leistungsdatumEnd'> {
  const shooting = listShootingDays(project)
  const first = project.rental_start_date || shooting[0]
  const last = project.rental_end_date || shooting.at(-1)
  return { leistungsdatumStart: first || last || null, leistungsdatumEnd: last || first || null }
}
