import { comingItems } from '@/data/projects'
import type { Translate } from '@/i18n'
import type { Category, ProviderAssignment } from '@/types'
import type { GearRequest, GearRequestStatus } from './gearRequest'
import { statusPriority } from './statuses'
import { gearRequestStatusName } from './statusNames'

export interface RequestState {
  status: GearRequestStatus
  requestId: string
}

/** By owner and device; what a connection shows has no device, so also by owner and item. */
export type RequestStatusMap = ReadonlyMap<string, RequestState>

/** The best state of all requests for the same thing of one owner. */
export function buildGearRequestStatusMap(
  requests: readonly GearRequest[],
  projectId?: string,
): RequestStatusMap {
  const states = new Map<string, RequestState>()
  for (const { id: requestId, owner_user_id, project_id, status, gear_request_items = [] } of requests) {
    if (!owner_user_id || (projectId && project_id !== projectId)) continue
    const keys = gear_request_items.flatMap((item) => [item.device_library_item_id, item.owned_gear_id])
    for (const thing of keys) {
      if (!thing) continue
      const key = `${owner_user_id}:${thing}`
      const known = states.get(key)
      const priority = known ? (statusPriority[known.status] ?? 0) : -1
      if ((statusPriority[status] ?? 0) >= priority) states.set(key, { status, requestId })
    }
  }
  return states
}

const isLent = ({ type, _sharedFromUserId, ...thing }: ProviderAssignment) =>
  type === 'shared_connected_crew' &&
  !!_sharedFromUserId &&
  !!(thing.deviceLibraryItemId || thing.ownedGearItemId)

/** What has become of the request for what a connection lends; undefined where nobody has asked. */
export function requestStateOf(
  assignment: ProviderAssignment,
  states: RequestStatusMap | undefined,
): RequestState | undefined {
  if (!states || !isLent(assignment)) return undefined
  const { _sharedFromUserId: owner, deviceLibraryItemId, ownedGearItemId } = assignment
  return states.get(`${owner}:${deviceLibraryItemId}`) ?? states.get(`${owner}:${ownedGearItemId}`)
}

const badgeColors: Readonly<Partial<Record<GearRequestStatus, 'info' | 'warning' | 'success' | 'error'>>> = {
  requested: 'info',
  quoted: 'warning',
  renegotiating: 'info',
  confirmed: 'success',
  active: 'success',
  declined: 'error',
  cancelled: 'error',
  expired: 'error',
}

export function getCrewGearRequestBadge(
  assignment: ProviderAssignment,
  states: RequestStatusMap | undefined,
  t: Translate,
) {
  const state = requestStateOf(assignment, states)
  const color = state && badgeColors[state.status]
  return color ? { text: gearRequestStatusName(t, state.status), color, ...state } : null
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
  const groups = new Map<string, UnrequestedGear['groups'][number]>()
  if (!states) return { count: 0, groups: [] }
  let count = 0
  for (const { name, details, providerAssignments = [] } of comingItems(categories)) {
    for (const assignment of providerAssignments) {
      const { _sharedFromUserId: ownerId = '', _sharedFromName, _sourceLabel } = assignment
      if (!isLent(assignment) || requestStateOf(assignment, states)) continue
      const rentalName = Reflect.get(assignment, '_sharedFromRentalName') // of older lists
      const group = groups.get(ownerId) ?? {
        ownerId,
        ownerName: _sharedFromName || (typeof rentalName === 'string' && rentalName) || _sourceLabel || '',
        items: [],
      }
      groups.set(ownerId, group)
      group.items.push({ label: name || details || '', assignment })
      count++
    }
  }
  return { count, groups: [...groups.values()] }
}
