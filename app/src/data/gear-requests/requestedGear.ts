import { dayNumber, toDay } from '@common/wallTime'
import { bookedDays, isRefusedShare, wantedItems } from '@/data/projects'
import { runsOf } from '@/shared/utils/dayRuns'
import type { Category, GearItem, ProviderAssignment } from '@/types'
import { isWholeBack, unitsOf } from './agreedRental'
import type { GearRequest, GearRequestItem, GearRequestStatus } from './gearRequest'
import { supplierIdOf } from './lentRows'
import { isAgreed, isEnded, isRefused, statusPriority } from './statuses'

export interface RequestState {
  status: GearRequestStatus
  requestId: string
  /** Units that both sides have agreed on, and such that wait for an answer; each for the days that are asked about. */
  agreed: number
  open: number
  /** Units that come on other shooting days alone, with these. Where none is agreed, those that wait for an answer. */
  elsewhen?: { isAgreed: boolean; units: number; start: string; end: string }
  /** The request that brings the open units. An older one may have come further, for fewer units or for other days. */
  waiting?: Pick<RequestState, 'status' | 'requestId'>
}

/**
 * Requests by owner and device; what a connection shows has no device, so also by owner and item. What owners add without
 * having registered it has neither, and is known by the supplier that its row gets.
 */
export type RequestStatusMap = ReadonlyMap<string, RequestState>

/** Days on which gear is needed without a break, "YYYY-MM-DD". */
export interface NeededDays {
  start: string
  end: string
}

/** When a thing is needed, by its owner and its id: the periods of each time that it comes. */
export type NeededDaysOf = (thing: string) => readonly (readonly NeededDays[])[]

const periodsOf = (days: readonly number[]): NeededDays[] =>
  runsOf(days).map(([first, last]) => ({ start: toDay(first), end: toDay(last) }))

const eachDayOf = (periods: readonly NeededDays[]): number[] =>
  periods.flatMap(({ start, end }) => {
    const first = dayNumber(start)
    return Array.from({ length: dayNumber(end) - first + 1 }, (_, index) => first + index)
  })

/** Shooting days that follow each other, as periods. */
export const shootOf = (shootingDays: readonly string[]): NeededDays[] =>
  periodsOf(shootingDays.map(dayNumber))

/** Gear for single days is needed on those, all other for the shoot. */
export function neededDaysOf(category: Category, shoot: readonly NeededDays[]): readonly NeededDays[] {
  const days = bookedDays(category)
  return days.length ? periodsOf(days) : shoot
}

export function neededDaysIn(categories: readonly Category[], shoot: readonly NeededDays[]): NeededDaysOf {
  const known = new Map<string, (readonly NeededDays[])[]>()
  for (const category of categories) {
    const days = neededDaysOf(category, shoot)
    const shares = wantedItems([category]).flatMap(({ providerAssignments = [] }) => providerAssignments)
    for (const thing of new Set(shares.filter(isLent).flatMap(keysOf)))
      known.set(thing, [...(known.get(thing) ?? []), days])
  }
  return (thing) => known.get(thing) ?? [shoot]
}

/** Whether the gear is away from its owner on a day. */
const covers = (request: GearRequest, day: number): boolean => {
  const { shoot_start, shoot_end, prep_days, return_days } = request
  if (!shoot_start) return true
  const first = dayNumber(shoot_start) - (prep_days || 0)
  const last = dayNumber(shoot_end ?? shoot_start) + (return_days || 0)
  return first <= day && day <= last
}

/** What was declined or is back alone is so, however far the rest of its request has come. */
function statusOfItem({ status }: GearRequest, item: GearRequestItem): GearRequestStatus {
  if (item.item_status === 'declined') return 'declined'
  return status === 'active' && isWholeBack(item) ? 'returned' : status
}

interface Asked {
  request: GearRequest
  status: GearRequestStatus
  units: number
}

const sumOf = (asked: readonly Asked[]) => asked.reduce((sum, { units }) => sum + units, 0)

/** How many units are there whenever they are needed. Each part of a shoot may have a request of its own. */
function unitsThere(asked: readonly Asked[], times: readonly (readonly NeededDays[])[] | undefined): number {
  if (!times) return sumOf(asked)
  const needed = times.map(eachDayOf)
  const isWhole = ({ request }: Asked) => needed.some((days) => days.every((day) => covers(request, day)))
  const parts = asked.filter((one) => !isWhole(one))
  const joined = needed.map((days) =>
    parts.length
      ? Math.min(...days.map((day) => sumOf(parts.filter(({ request }) => covers(request, day)))))
      : 0,
  )
  return sumOf(asked.filter(isWhole)) + Math.max(0, ...joined)
}

/**
 * The best state of all requests for the same thing of one owner, with the units of all of them. Without `daysOf` any
 * days will do.
 */
export function buildGearRequestStatusMap(
  requests: readonly GearRequest[],
  projectId?: string,
  daysOf?: NeededDaysOf,
): RequestStatusMap {
  const known = new Map<string, Asked[]>()
  for (const request of requests) {
    const { owner_user_id, project_id, gear_request_items = [] } = request
    if (!owner_user_id || (projectId && project_id !== projectId)) continue
    for (const item of gear_request_items) {
      const asked = { request, status: statusOfItem(request, item), units: unitsOf(item.quantity) }
      const { device_library_item_id: device, owned_gear_id: gear } = item
      for (const thing of device || gear ? [device, gear] : [supplierIdOf(request, item.id)]) {
        const key = `${owner_user_id}:${thing}`
        if (thing) known.set(key, [...(known.get(key) ?? []), asked])
      }
    }
  }
  return new Map([...known].map(([key, asked]) => [key, stateOf(asked, daysOf?.(key))]))
}

const priorityOf = ({ status }: Asked) => statusPriority[status] ?? 0

const furthest = (asked: readonly Asked[]): Asked =>
  asked.reduce((known, one) => (priorityOf(one) >= priorityOf(known) ? one : known))

const namesOf = ({ status, request }: Asked) => ({ status, requestId: request.id })

function stateOf(
  asked: readonly Asked[],
  times: readonly (readonly NeededDays[])[] | undefined,
): RequestState {
  const best = furthest(asked)
  const isNeeded = ({ request }: Asked) =>
    !times || times.some((days) => !days.length || eachDayOf(days).some((day) => covers(request, day)))
  const waiting = asked.filter((one) => !isAgreed(one) && !isEnded(one) && isNeeded(one))
  const agreed = asked.filter(isAgreed)
  const there = unitsThere(agreed, times)
  const all = unitsThere(
    asked.filter((one) => isAgreed(one) || !isEnded(one)),
    times,
  )
  const [others, here] = agreed.length ? [agreed, there] : [asked.filter((one) => !isEnded(one)), all]
  const { shoot_start, shoot_end } = others.at(-1)?.request ?? {}
  return {
    ...namesOf(best),
    agreed: there,
    open: all - there,
    ...(all > there && { waiting: namesOf(furthest(waiting)) }),
    ...(others.length > 0 &&
      !here && {
        elsewhen: {
          isAgreed: agreed.length > 0,
          units: sumOf(others),
          start: shoot_start ?? '',
          end: shoot_end ?? shoot_start ?? '',
        },
      }),
  }
}

const isLent = ({ type, _sharedFromUserId }: ProviderAssignment) =>
  type === 'shared_connected_crew' && !!_sharedFromUserId

/** Whether the owner has registered it: only then can one ask for it. */
export const isRegistered = ({ deviceLibraryItemId, ownedGearItemId }: ProviderAssignment): boolean =>
  !!(deviceLibraryItemId || ownedGearItemId)

/** Under which names requests know what a connection lends. */
const keysOf = (assignment: ProviderAssignment) => {
  const { id, _sharedFromUserId, deviceLibraryItemId, ownedGearItemId } = assignment
  const things = isRegistered(assignment) ? [deviceLibraryItemId, ownedGearItemId] : [id]
  return things.flatMap((thing) => (thing ? `${_sharedFromUserId}:${thing}` : []))
}

/** What has become of the request for what a connection lends; undefined where nobody has asked. */
export function requestStateOf(
  assignment: ProviderAssignment,
  states: RequestStatusMap | undefined,
): RequestState | undefined {
  if (!states || !isLent(assignment)) return undefined
  return keysOf(assignment)
    .map((key) => states.get(key))
    .find(Boolean)
}

/** The requests by which its owner was asked for gear, and has not said no. */
const requestsFor = (share: ProviderAssignment, requests: readonly GearRequest[]) =>
  requests.filter(
    (request) =>
      !isRefused(request) &&
      request.gear_request_items?.some(
        ({ item_status, device_library_item_id: device, owned_gear_id: gear }) =>
          item_status !== 'declined' &&
          [device, gear].some(
            (thing) => thing && keysOf(share).includes(`${request.owner_user_id}:${thing}`),
          ),
      ),
  )

interface WantedGear {
  rowId: string
  assignment: ProviderAssignment
}

/**
 * When rows of a project are needed for which nobody has asked yet, else when they are needed at all: periods in their
 * order, with a break between each.
 */
export function unaskedDays(
  { categories, shoot }: { categories: readonly Category[]; shoot: readonly NeededDays[] },
  gear: readonly WantedGear[],
  requests: readonly GearRequest[],
): NeededDays[] {
  const needed = gear.flatMap(({ rowId, assignment }) => {
    const category = categories.find(({ items }) => items.some(({ id }) => id === rowId))
    const asked = requestsFor(assignment, requests)
    const days = category ? eachDayOf(neededDaysOf(category, shoot)) : []
    return days.map((day) => ({ day, isAsked: asked.some((request) => covers(request, day)) }))
  })
  const unasked = needed.filter(({ isAsked }) => !isAsked)
  return periodsOf((unasked.length ? unasked : needed).map(({ day }) => day))
}

export interface LentShare {
  item: GearItem
  assignment: ProviderAssignment
  /** Units of the row that come from there. */
  units: number
  /** Units that nobody has been asked for yet. */
  left: number
}

/** Everything that a plan wants of its connections. What was asked for is shared out among equal rows, in their order. */
export function listLentGear(
  categories: readonly Pick<Category, 'items'>[],
  states: RequestStatusMap | undefined,
): LentShare[] {
  const covered = new Map<RequestState, number>()
  return wantedItems(categories).flatMap((item) =>
    (item.providerAssignments ?? []).filter(isLent).flatMap((assignment): LentShare[] => {
      const units = Math.max(1, Math.ceil(assignment.quantity ?? item.quantity) || 1)
      const state = requestStateOf(assignment, states)
      if (!state) return isRegistered(assignment) ? [{ item, assignment, units, left: units }] : []
      const free = covered.get(state) ?? state.agreed + state.open
      covered.set(state, Math.max(0, free - units))
      return [{ item, assignment, units, left: Math.max(0, units - free) }]
    }),
  )
}

/** How many units of the same thing a plan wants, in all its rows. */
export function neededUnits(shares: readonly LentShare[], assignment: ProviderAssignment): number {
  const keys = new Set(keysOf(assignment))
  return shares.reduce(
    (sum, share) => sum + (keysOf(share.assignment).some((key) => keys.has(key)) ? share.units : 0),
    0,
  )
}

export interface UnrequestedGear {
  count: number
  groups: {
    ownerId: string
    ownerName: string
    items: { label: string; assignment: ProviderAssignment }[]
  }[]
}

/** What the plan counts on, though nobody has asked its owner. */
export function collectUnrequestedCrewGear(
  categories: readonly Pick<Category, 'items'>[],
  states: RequestStatusMap | undefined,
): UnrequestedGear {
  if (!states) return { count: 0, groups: [] }
  return groupByOwner(
    listLentGear(categories, states).filter(({ assignment }) => !requestStateOf(assignment, states)),
  )
}

/**
 * What the plan counts on, though its owner has said no, or the request came to nothing. In a shared project a colleague
 * may have asked, and the list alone says what came of it.
 */
export const collectRefusedCrewGear = (
  categories: readonly Pick<Category, 'items'>[],
  states: RequestStatusMap | undefined,
): UnrequestedGear =>
  groupByOwner(
    listLentGear(categories, states).filter(({ assignment }) => {
      const state = requestStateOf(assignment, states)
      return state ? isRefused(state) : isRefusedShare(assignment)
    }),
  )

function groupByOwner(shares: readonly LentShare[]): UnrequestedGear {
  const groups = new Map<string, UnrequestedGear['groups'][number]>()
  for (const { item, assignment } of shares) {
    const { _sharedFromUserId: ownerId = '', _sharedFromName, _sourceLabel } = assignment
    const rentalName = Reflect.get(assignment, '_sharedFromRentalName') // of older lists
    const group = groups.get(ownerId) ?? {
      ownerId,
      ownerName: _sharedFromName || (typeof rentalName === 'string' && rentalName) || _sourceLabel || '',
      items: [],
    }
    groups.set(ownerId, group)
    group.items.push({ label: item.name || item.details || '', assignment })
  }
  return { count: shares.length, groups: [...groups.values()] }
}
