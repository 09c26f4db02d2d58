import { findProject, updateProject } from '@/core/projects'
import { getRecord } from '@/core/records'
import { updateSubrental } from '@/core/rental'
import {
  type GearRequest,
  rentalIdOf,
  rentalStatusOf,
  withAgreedPrices,
  withUnlisted,
} from '@/data/gear-requests'
import type { Answer } from '@/data/gear-requests/services/createGearRequestService'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { translate } from '@/i18n'
import { getUserCurrency } from '@/shared/utils/currency'

/** Takes the quote; its prices go to where the gear stands in the plan. */
export async function agreeToQuote(request: GearRequest): Promise<Answer<GearRequest>> {
  const currency = getUserCurrency()
  const answer = await gearRequestService.agreeGearRequest(request.id, request.version, currency)
  const projectId = request.project_id ?? ''
  if (answer.data && findProject(projectId)) {
    const taken = { requests: [request], currency, isTaken: true }
    updateProject(projectId, (project) => withAgreedPrices(project, taken), { skipHistory: true })
  }
  return answer
}

/** Puts what the owner has added since onto the gear list, with its price. */
export function listAgreedGear(request: GearRequest): void {
  const name = translate('gearRequest.gearOf', 'From {name}', { name: request.owner_name ?? '' })
  const followed = { requests: [request], currency: getUserCurrency() }
  updateProject(request.project_id ?? '', (project) =>
    withAgreedPrices(withUnlisted(project, request, name), followed),
  )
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
