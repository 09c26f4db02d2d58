import { roundMoney } from '@common/money'
import { findProject, updateProject } from '@/core/projects'
import { getRecord } from '@/core/records'
import { updateSubrental } from '@/core/rental'
import { type GearRequest, rentalIdOf, rentalStatusOf } from '@/data/gear-requests'
import type { Answer } from '@/data/gear-requests/services/createGearRequestService'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import type { Category, GearItem, Project } from '@/types'

/** Writes agreed prices into the plan, where the budget reads them. */
function withAgreedPrices(
  project: Project,
  { owner_user_id, gear_request_items = [] }: GearRequest,
): Project {
  const rateOf = (thing: string | undefined) =>
    gear_request_items.find(
      ({ device_library_item_id, owned_gear_id, item_status }) =>
        thing && item_status !== 'declined' && [device_library_item_id, owned_gear_id].includes(thing),
    )?.final_daily_rate
  const priced = (item: GearItem): GearItem => {
    let isPriced = false
    const providerAssignments = item.providerAssignments?.map((assignment) => {
      const { _sharedFromUserId, ownedGearItemId, deviceLibraryItemId } = assignment
      const rate =
        _sharedFromUserId === owner_user_id
          ? (rateOf(ownedGearItemId) ?? rateOf(deviceLibraryItemId))
          : undefined
      if (rate == null) return assignment
      isPriced = true
      return { ...assignment, customRate: roundMoney(rate * (assignment.quantity ?? item.quantity)) }
    })
    return isPriced && providerAssignments ? { ...item, providerAssignments } : item
  }
  const inAll = (categories: Category[]) =>
    categories.map((category) => ({ ...category, items: category.items.map(priced) }))
  return {
    ...project,
    categories: inAll(project.categories),
    temporaryGear: inAll(project.temporaryGear),
  }
}

/** Takes the quote; its prices go to where the gear stands in the plan. */
export async function agreeToQuote(request: GearRequest): Promise<Answer<GearRequest>> {
  const answer = await gearRequestService.agreeGearRequest(request.id, request.version)
  const projectId = request.project_id ?? ''
  if (answer.data && findProject(projectId))
    updateProject(projectId, (project) => withAgreedPrices(project, request), { skipHistory: true })
  return answer
}

/** The gear went out or came back. The owner's rental says so, and the other side hears it from there. */
export async function moveRentedGear(
  request: GearRequest,
  status: 'active' | 'returned' | 'completed',
): Promise<Answer<GearRequest>> {
  const rental = getRecord(rentalTransactions, rentalIdOf(request))
  const next = rentalStatusOf[status]
  if (!rental || !next) return gearRequestService.moveGearRequest(request.id, request.version, status)
  updateSubrental(rental.id, { status: next })
  await notifySubrentalStatus({ transactionId: rental.id, renterName: rental.renter_name ?? '', status })
  return { data: { ...request, status }, error: null }
}
