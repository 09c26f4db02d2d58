import { dayNumber, readTime, timeText, toDay } from '@common/wallTime'
import { callTimeOn, wrapTimeOn } from '@/data/call-sheets'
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
import { crewProviderId } from '@/shared/utils/crewProviderId'
import type { Category, Project, ProviderAssignment } from '@/types'
import { toLocalTime } from './appointmentTimes'
import { isOrderOut } from './houseOrders'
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
  /**
   * "HH:MM" on these days: when work begins and ends, by their call sheets; "" where nobody has said it. A day that ends at
   * half past one ends at "25:30".
   */
  firstCall: string
  lastWrap: string
}

const noon = '12:00'

/**
 * Which of two appointments no longer fits, as when the shoot has moved since. Of a day without times somebody works at
 * noon.
 */
export function misfitOf(pickup: Pickup): { pickup: boolean; return: boolean } {
  const { appointment, firstDay, lastDay, firstCall, lastWrap } = pickup
  const [pickupDay = '', pickupTime = ''] = toLocalTime(appointment?.pickupAt).split('T')
  const [returnDay = '', returnTime = ''] = toLocalTime(appointment?.returnAt).split('T')
  const isAfterCall = pickupDay === firstDay && pickupTime > (firstCall || noon)
  const minutesOfLastDay = (dayNumber(returnDay) - dayNumber(lastDay)) * 24 * 60 + (readTime(returnTime) ?? 0)
  const end = readTime(lastWrap || noon, { nextDay: true }) ?? 0
  const isBeforeWrap = returnDay >= lastDay && !!returnTime && minutesOfLastDay < end
  return {
    pickup: !!firstDay && (pickupDay > firstDay || isAfterCall),
    return: !!returnDay && (returnDay < lastDay || isBeforeWrap),
  }
}

/** When a day ends, by its call sheet. */
function wrapOn(project: Project, day: string): string {
  const wrap = readTime(wrapTimeOn(project, day))
  if (wrap === null) return ''
  return timeText(wrap < (readTime(callTimeOn(project, day)) ?? 0) ? wrap + 24 * 60 : wrap)
}

function appointmentKeyOf(assignment: ProviderAssignment, project: Project, userId: string | undefined) {
  const { type, ownerUid, rentalHouseIds, crewMemberId } = assignment
  if (isOwnGear(type)) {
    // A project that names no owner is the user's: what a colleague brings to it is theirs.
    return ownStockKey({ ...project, ownerUid: project.ownerUid || userId }, ownerUid || userId)
  }
  if (type === 'rental') return rentalHouseIds?.[0]
  if (type === 'crewmember' && crewMemberId) return crewProviderId(crewMemberId)
  return providerAssignmentKey(assignment)
}

/** What a row is called in an appointment: that of a camera which comes for some days names it, too. */
const appointmentItemLabel = (
  { packageCardId, packageCardLabel }: Partial<Category>,
  name: string,
): string => (packageCardId && packageCardLabel ? `${packageCardLabel} · ${name}` : name)

/** Houses whose gear is out although none of it stands on the gear list any more, as that of a camera that broke on set. */
const housesToReturnTo = ({ pickupLists = {}, houseOrders = {} }: Project) =>
  Object.entries(pickupLists).flatMap(([id, { items }]) => {
    const out = items.flatMap(({ name, here }) => (name && here > 0 ? { name, quantity: here } : []))
    return out.length && isOrderOut(houseOrders[id]) ? [{ id, items: out }] : []
  })

/** Everybody who supplies gear of a project, in the order of the list. */
export function listPickups(project: Project, names: Omit<ProviderNameContext, 'project'>): Pickup[] {
  const pickups = new Map<string, Pickup>()
  const userId = names.currentUserUid ?? undefined
  const lists = [
    { category: {}, items: comingItems(project.categories), days: listShootingDays(project) },
    ...project.temporaryGear.map((category) => ({
      category,
      items: comingItems([category]),
      days: bookedDays(category).map(toDay).sort(),
    })),
  ]
  const pickupFrom = (id: string, assignment: ProviderAssignment): Pickup => {
    const known = pickups.get(id)
    if (known) return known
    const pickup = {
      id,
      name: resolveProviderDisplayName(assignment, { ...names, project }),
      assignment,
      items: [],
      appointment: project.providerPickupAppointments?.[id],
      firstDay: '',
      lastDay: '',
      firstCall: '',
      lastWrap: '',
    }
    pickups.set(id, pickup)
    return pickup
  }
  const rows = lists.flatMap(({ items, ...list }) => items.map((item) => ({ item, ...list })))
  for (const { item, days, category } of rows) {
    for (const assignment of item.providerAssignments ?? []) {
      const id = appointmentKeyOf(assignment, project, userId)
      if (!id) continue
      const pickup = pickupFrom(id, assignment)
      const [first = ''] = days
      const last = days.at(-1) ?? ''
      if (first && (!pickup.firstDay || first < pickup.firstDay)) pickup.firstDay = first
      if (last > pickup.lastDay) pickup.lastDay = last
      pickup.items.push({
        name: appointmentItemLabel(category, item.name),
        quantity: assignment.quantity || item.quantity || 1,
      })
    }
  }
  for (const { id, items } of housesToReturnTo(project)) {
    if (!pickups.has(id)) pickupFrom(id, { id, type: 'rental', rentalHouseIds: [id] }).items.push(...items)
  }
  return [...pickups.values()].map((pickup) => ({
    ...pickup,
    firstCall: pickup.firstDay && callTimeOn(project, pickup.firstDay),
    lastWrap: pickup.lastDay && wrapOn(project, pickup.lastDay),
  }))
}
