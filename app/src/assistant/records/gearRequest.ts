import type { GearRequest } from '@/data/gear-requests'
import { shootDaysOf } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { linesOfRequest } from '@/shared/components/gear-requests/requestLines'
import { ToolError } from '../account/ToolError'

/** A request for gear of this person, as the server has it now. */
export async function needGearRequest(id: string): Promise<GearRequest> {
  const found = (await gearRequestService.listGearRequests()).find((request) => request.id === id)
  if (found) return found
  throw new ToolError('NOT_FOUND', `There is no gear request with the id "${id}".`)
}

/** What somebody asks for, with the version that an answer has to name. */
export function describeRequest(request: GearRequest) {
  const { id, version, status, message, currency, shoot_start, shoot_end, project_title } = request
  const { requester_name, requester_company, requester_email } = request
  return {
    id,
    version,
    status,
    currency,
    from: shoot_start,
    to: shoot_end,
    days: shootDaysOf(request),
    project: project_title,
    ...(request.owner_name && { owner: request.owner_name }),
    requester: { name: requester_name, company: requester_company, email: requester_email },
    message,
    items: linesOfRequest(request).map(({ id: lineId, label, quantity, status: answer, rate, counter }) => ({
      id: lineId,
      name: label,
      quantity,
      status: answer,
      pricePerDay: rate,
      wantedPricePerDay: counter,
    })),
  }
}
