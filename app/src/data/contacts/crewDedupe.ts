import { toDay } from '@common/wallTime'
import { bookedDays } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { CrewSchedule } from '@/data/records/project-sections/crewSchedule'
import type { ProviderAppointments } from '@/data/records/project-sections/providerPickupAppointments'
import { crewProviderId } from '@/shared/utils/crewProviderId'
import { isRecord } from '@/shared/utils/plain'
import { holdsValue, mapList } from '@/shared/utils/shape'
import type { Category, CrewMember, Project, TemporaryCrewMember } from '@/types'
import { crewIdentityKey, mergeCrewRecords } from './crewIdentity'
import { areNamesFitting, nameWordsKey, phoneKey, plainEmail, plainName } from './people'

export interface CrewDedupeOp {
  survivorId: string
  sourceIds: string[]
}

const differ = (a: string, b: string) => Boolean(a && b) && a !== b

/** Whether two people share a name, or an address or number with a name that fits; and nothing speaks against it. */
function isAlike(a: CrewMember, b: CrewMember): boolean {
  const emailA = plainEmail(a.email)
  const emailB = plainEmail(b.email)
  const phoneA = phoneKey(a.phone)
  const phoneB = phoneKey(b.phone)
  if (differ(a.contactId ?? '', b.contactId ?? '')) return false
  const nameA = nameWordsKey(a.name)
  const nameB = nameWordsKey(b.name)
  if (!nameA || !nameB) return false
  if (nameA === nameB) return !differ(emailA, emailB) && !differ(phoneA, phoneB)
  const isReachedAlike = (emailA && emailA === emailB) || (phoneA && phoneA === phoneB)
  return Boolean(isReachedAlike) && areNamesFitting(nameA, nameB)
}

const completeness = (member: CrewMember) =>
  (member.contactId ? 100 : 0) + Object.values(member).filter(holdsValue).length

/** Which rows of a crew are the same person. `isFuzzy` also finds those that are merely written differently. */
export function planCrewDedupe(crew: readonly CrewMember[] | undefined, isFuzzy = false): CrewDedupeOp[] {
  const groups: CrewMember[][] = []
  for (const member of Array.isArray(crew) ? crew : []) {
    const key = crewIdentityKey(member)
    const group =
      key === undefined
        ? undefined
        : (groups.find(([first]) => crewIdentityKey(first) === key) ??
          (isFuzzy ? groups.find((others) => others.every((other) => isAlike(other, member))) : undefined))
    if (group) group.push(member)
    else groups.push([member])
  }
  return groups
    .filter((group) => group.length > 1)
    .map((group) => {
      const survivor = group.reduce((best, next) => (completeness(next) > completeness(best) ? next : best))
      return {
        survivorId: survivor.id,
        sourceIds: group.filter((member) => member !== survivor).map(({ id }) => id),
      }
    })
}

/** Somebody may have two jobs for some days each: one booking stands there twice where they share a day. */
function isSameBooking(one: TemporaryCrewMember, other: TemporaryCrewMember): boolean {
  const days = new Set(bookedDays(one))
  return !differ(plainName(one.role), plainName(other.role)) && bookedDays(other).some((day) => days.has(day))
}

/** Which rows of those who come for some days only are the same booking, as when two people call one stand-in. */
export function planBookingDedupe(crew: readonly TemporaryCrewMember[] = []): CrewDedupeOp[] {
  const byId = new Map(crew.map((member) => [member.id, member]))
  return planCrewDedupe(crew, true).flatMap(({ survivorId, sourceIds }) => {
    const survivor = byId.get(survivorId)
    const same = sourceIds.filter((id) => {
      const source = byId.get(id)
      return survivor && source && isSameBooking(survivor, source)
    })
    return same.length ? { survivorId, sourceIds: same } : []
  })
}

/** Both rows in one, also with the days on which only the other one comes. */
function mergeRows(member: TemporaryCrewMember, source: TemporaryCrewMember): TemporaryCrewMember {
  const merged = mergeCrewRecords(member, source)
  const days = bookedDays(member)
  const all = [...new Set([...days, ...bookedDays(source)])].sort((one, other) => one - other)
  return all.length === days.length
    ? merged
    : { ...merged, dateMode: 'specific', specificDates: all.map(toDay) }
}

/** Gives the pick-ups of rows that go to the row that stays. Its own come first. */
export function remapCrewPickupAppointments<Appointments extends ProviderAppointments | undefined>(
  appts: Appointments,
  survivors: ReadonlyMap<string, string>,
): { appts: Appointments; changed: boolean } {
  if (!isRecord(appts)) return { appts, changed: false }
  const targets = new Map([...survivors].map(([from, to]) => [crewProviderId(from), crewProviderId(to)]))
  const entries = Object.entries(appts)
  if (!entries.some(([key]) => targets.has(key))) return { appts, changed: false }
  const kept = Object.fromEntries(entries.filter(([key]) => !targets.has(key)))
  for (const [key, appointment] of entries) {
    const target = targets.get(key)
    if (target && !(target in kept)) kept[target] = appointment
  }
  return { appts: kept as Appointments, changed: true }
}

/** Somebody who was off on a day still is. */
function mergeSchedules(schedule: CrewSchedule, survivors: ReadonlyMap<string, string>): CrewSchedule {
  const merged = { ...schedule }
  for (const [from, to] of survivors) {
    if (merged[from]) merged[to] = { ...merged[from], ...merged[to] }
    delete merged[from]
  }
  return merged
}

/** What a sheet says of one person, such as another call time, holds for the row that stays too. */
function withCalls(sheet: CallSheet, survivors: ReadonlyMap<string, string>): CallSheet {
  const { overrides, keyContactIds } = sheet
  const calls = { ...overrides?.crew }
  for (const [from, to] of survivors) {
    if (calls[from] && !calls[to]) calls[to] = calls[from]
  }
  const isSame = Object.keys(calls).length === Object.keys(overrides?.crew ?? {}).length
  const keys = keyContactIds && [...new Set(keyContactIds.map((id) => survivors.get(id) ?? id))]
  if (isSame && keys?.join() === keyContactIds?.join()) return sheet
  return {
    ...sheet,
    ...(!isSame && { overrides: { ...overrides, crew: calls } }),
    ...(keys && { keyContactIds: keys }),
  }
}

/** The project with one row for each person; everything that named the others names that one. */
export function applyCrewDedupe(project: Project, ops: readonly CrewDedupeOp[]): Project {
  const { crew = [], temporaryCrew } = project
  const byId = new Map<string, TemporaryCrewMember>(
    [...crew, ...(temporaryCrew ?? [])].map((member) => [member.id, member]),
  )
  const survivors = new Map<string, string>()
  for (const { survivorId, sourceIds } of ops) {
    const survivor = byId.get(survivorId)
    if (!survivor) continue
    const sources = sourceIds.flatMap((id) => byId.get(id) ?? [])
    byId.set(survivorId, sources.reduce(mergeRows, survivor))
    for (const { id } of sources) survivors.set(id, survivorId)
  }
  if (!survivors.size) return project
  const repoint = (categories: Category[]) =>
    mapList(categories, (category) => {
      const items = mapList(category.items, (item) => {
        if (!item.providerAssignments) return item
        const providerAssignments = mapList(item.providerAssignments, (assignment) => {
          const to = survivors.get(assignment.crewMemberId ?? '')
          return to ? { ...assignment, crewMemberId: to } : assignment
        })
        return providerAssignments === item.providerAssignments ? item : { ...item, providerAssignments }
      })
      return items === category.items ? category : { ...category, items }
    })
  const withoutDoubles = (members: readonly TemporaryCrewMember[]) =>
    members.filter(({ id }) => !survivors.has(id)).map((member) => byId.get(member.id) ?? member)
  const { appts } = remapCrewPickupAppointments(project.providerPickupAppointments, survivors)
  return {
    ...project,
    crew: withoutDoubles(crew),
    ...(temporaryCrew && { temporaryCrew: withoutDoubles(temporaryCrew) }),
    categories: repoint(project.categories ?? []),
    temporaryGear: repoint(project.temporaryGear ?? []),
    ...(appts && { providerPickupAppointments: appts }),
    ...(project.crewSchedule && { crewSchedule: mergeSchedules(project.crewSchedule, survivors) }),
    ...(project.callSheets && { callSheets: project.callSheets.map((sheet) => withCalls(sheet, survivors)) }),
  }
}
