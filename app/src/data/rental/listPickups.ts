import { toDay } from '@common/wallTime'
import {
  bookedDays,
  comingItems,
  isOwnGear,
  listShootingDays,
  type ProviderNameContext,
  providerAssignmentKey,
  resolveProviderDisplayName,
} from '@/data/projects'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import type { Project, ProviderAssignment } from '@/types'
import { toLocalTime } from './appointmentTimes'
import { ownStockKey } from './project-link'

/** What is picked up at one provider, and when. */
export interface Pickup {
  /** The pickup's key among the project's appointments. */
  id: string
  name: string
  assignment: ProviderAssignment
  items: { name: string; quantity: number }[]
  appointment: ProviderPickupAppointment | undefined
  /** The first and the last day on which the gear is used; "" while nobody has planned any. */
  firstDay: string
  lastDay: string
}

/** Which of two appointments no longer fits, as when the shoot has moved since. */
export function misfitOf({ appointment, firstDay, lastDay }: Pickup): { pickup: boolean; return: boolean } {
  const dayOf = (time: string | undefined) => toLocalTime(time).slice(0, 10)
  const pickup = dayOf(appointment?.pickupAt)
  const back = dayOf(appointment?.returnAt)
  return { pickup: !!firstDay && pickup > firstDay, return: !!back && back < lastDay }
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
  const lists = [
    { items: comingItems(project.categories), days: listShootingDays(project) },
    ...project.temporaryGear.map((category) => ({
      items: comingItems([category]),
      days: bookedDays(category).map(toDay).sort(),
    })),
  ]
  for (const { item, days } of lists.flatMap(({ items, days }) => items.map((item) => ({ item, days })))) {
    for (const assignment of item.providerAssignments ?? []) {
      const id = appointmentKeyOf(assignment, project, userId)
      if (!id) continue
      let pickup = pickups.get(id)
      if (!pickup) {
        const name = resolveProviderDisplayName(assignment, { ...names, project })
        const appointment = project.providerPickupAppointments?.[id]
        pickup = { id, name, assignment, items: [], appointment, firstDay: '', lastDay: '' }
        pickups.set(id, pickup)
      }
      const [first = ''] = days
      const last = days.at(-1) ?? ''
      if (first && (!pickup.firstDay || first < pickup.firstDay)) pickup.firstDay = first
      if (last > pickup.lastDay) pickup.lastDay = last
      pickup.items.push({ name: item.name, quantity: assignment.quantity || item.quantity || 1 })
    }
  }
  return [...pickups.values()]
}
