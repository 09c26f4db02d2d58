import type { ProviderNameContext } from '@/data/projects'
import type { Project } from '@/types'
import { listPickups } from './listPickups'

/** A project with the appointments of those alone who supply gear now, each called as they are called now. */
export function withCurrentAppointments(
  project: Project,
  names: Omit<ProviderNameContext, 'project'>,
): Project {
  if (!Object.keys(project.providerPickupAppointments ?? {}).length) return project
  const current = listPickups(project, names).flatMap(({ id, name, appointment }) =>
    appointment ? [[id, { ...appointment, name }]] : [],
  )
  return { ...project, providerPickupAppointments: Object.fromEntries(current) }
}
