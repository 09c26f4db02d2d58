import {
  comingItems,
  isOwnGear,
  type ProviderNameContext,
  providerAssignmentKey,
  resolveProviderDisplayName,
} from '@/data/projects'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import type { Project, ProviderAssignment } from '@/types'
import { ownStockKey } from './project-link'

/** What is picked up at one provider, and when. */
export interface Pickup {
  /** The pickup's key among the project's appointments. */
  id: string
  name: string
  assignment: ProviderAssignment
  items: { name: string; quantity: number }[]
  appointment: ProviderPickupAppointment | undefined
}

function appointmentKeyOf(assignment: ProviderAssignment, project: Project, userId: string | undefined) {
  const { type, ownerUid, rentalHouseIds, crewMemberId } = assignment
  if (isOwnGear(type)) {
    // A project that names no owner is the user's: what a colleague brings to it is theirs.
    return ownStockKey({ ...project, ownerUid: project.ownerUid || userId }, ownerUid || userId)
  }
  if (type === 'rental') return rentalHouseIds?.[0]
  if (type === 'crewmember' && crewMemberId) return `__crew_${crewMemberId}__`
  return providerAssignmentKey(assignment)
}

/** Everybody who supplies gear of a project, in the order of the list. */
export function listPickups(project: Project, names: Omit<ProviderNameContext, 'project'>): Pickup[] {
  const pickups = new Map<string, Pickup>()
  const userId = names.currentUserUid ?? undefined
  for (const item of comingItems([...project.categories, ...project.temporaryGear])) {
    for (const assignment of item.providerAssignments ?? []) {
      const id = appointmentKeyOf(assignment, project, userId)
      if (!id) continue
      let pickup = pickups.get(id)
      if (!pickup) {
        const name = resolveProviderDisplayName(assignment, { ...names, project })
        const appointment = project.providerPickupAppointments?.[id]
        pickup = { id, name, assignment, items: [], appointment }
        pickups.set(id, pickup)
      }
      pickup.items.push({ name: item.name, quantity: assignment.quantity || item.quantity || 1 })
    }
  }
  return [...pickups.values()]
}
