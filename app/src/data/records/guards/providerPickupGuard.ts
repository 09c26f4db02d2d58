import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'
import type { ProviderPickupAppointment } from '../project-sections/providerPickupAppointments'
import type { ReadStored } from './finalizedInvoiceGuard'
import { consumePickupPermit } from './removalPermits'

type Appointments = NonNullable<Project['providerPickupAppointments']>

interface ResurrectedAppointment {
  projectId: string
  providerId: string
  appointment: ProviderPickupAppointment
}

const mapOf = (project: unknown): Appointments | null => {
  const map = isRecord(project) ? project.providerPickupAppointments : null
  return isRecord(map) ? (map as Appointments) : null
}

/** Tells appointments apart by what was agreed; an empty one has no identity. The provider's key may change. */
function identityOf(appointment: unknown): string | null {
  if (!isRecord(appointment)) return null
  const { pickupAt, returnAt, locationOverride, notes } = appointment
  return pickupAt || returnAt
    ? JSON.stringify([pickupAt, returnAt, locationOverride, notes].map((value) => value || null))
    : null
}

/** Puts appointments back that a stale copy of a project lacks; null when none is missing. */
export function mergeBackPickupAppointments(
  projects: unknown,
  stored: unknown,
): { projects: Project[]; resurrected: ResurrectedAppointment[] } | null {
  if (!Array.isArray(projects) || !Array.isArray(stored)) return null
  const storedById = new Map<unknown, unknown>(
    stored.flatMap((project) =>
      isRecord(project) && typeof project.id === 'string' ? [[project.id, project]] : [],
    ),
  )
  const resurrected: ResurrectedAppointment[] = []
  const merged = projects.map((project: Project) => {
    const storedMap = isRecord(project) ? mapOf(storedById.get(project.id)) : null
    if (!storedMap) return project
    const map = mapOf(project) ?? {}
    const identities = new Set(Object.values(map).map(identityOf))
    const missing = Object.entries(storedMap).filter(([providerId, appointment]) => {
      const identity = identityOf(appointment)
      if (!identity || identities.has(identity)) return false
      if (Object.hasOwn(map, providerId) && map[providerId] != null) return false
      return !consumePickupPermit(project.id, providerId)
    })
    if (!missing.length) return project
    for (const [providerId, appointment] of missing)
      resurrected.push({ projectId: project.id, providerId, appointment })
    return { ...project, providerPickupAppointments: { ...map, ...Object.fromEntries(missing) } }
  })
  return resurrected.length ? { projects: merged, resurrected } : null
}

/** The projects to save with the pickup appointments that they lack, or null. Never blocks a save. */
export async function guardProviderPickupAppointments(
  projects: unknown,
  readStored: ReadStored,
): Promise<Project[] | null> {
  const source = 'providerPickupGuard'
  try {
    if (!Array.isArray(projects) || !projects.length) return null
    const result = mergeBackPickupAppointments(projects, await readStored('projects'))
    if (!result) return null
    const { resurrected } = result
    const list = resurrected.map(({ projectId, providerId }) => `${projectId}/${providerId}`).join(', ')
    reportError({
      message: `Provider-pickup guard: save payload was missing ${resurrected.length} pickup appointment(s) present in storage (${list}) — merged back. Likely a stale-tab overwrite (#296).`,
      source,
    })
    eventBus.publish('pickup:appointments-resurrected', { resurrected })
    return result.projects
  } catch (error) {
    reportError({ message: 'A save guard failed; the save goes on without it', error, source })
    return null
  }
}
