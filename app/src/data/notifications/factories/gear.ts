import { returnChecklistPath } from '@/shared/utils/returnChecklistPath'
import type {
  DamageStatus,
  GearKept,
  GearPartialAcceptance,
  GearTwice,
  InsuranceExpiry,
  MaintenanceDue,
  MissingGear,
  PolicyExpiry,
  SubrentalStatus,
} from '../words/gear'
import { fixedId } from './fixedId'
import { tell } from './tell'

export function notifyMaintenanceDue(event: MaintenanceDue) {
  const { gearId, maintenanceType, daysUntil } = event
  const urgency = daysUntil < 0 ? 'critical' : daysUntil === 0 ? 'high' : daysUntil === 1 ? 'medium' : 'low'
  return tell('maintenance', event, {
    id: fixedId('maintenance', gearId, maintenanceType),
    metadata: { ...event, urgency, isOverdue: daysUntil < 0, isDueToday: daysUntil === 0 },
  })
}

export function notifyInsuranceExpiry(event: InsuranceExpiry) {
  const { gearId, daysUntilExpiry: left } = event
  const id = event.groupId || `insurance_expiry:${gearId}`
  const urgency = left < 0 ? 'critical' : left <= 7 ? 'high' : 'medium'
  return tell('insurance_expiry', event, {
    id,
    metadata: { ...event, urgency, isExpired: left < 0, groupId: id },
  })
}

export function notifyPolicyExpiry(event: PolicyExpiry) {
  const { gearId, policyId, expiryDate, daysUntilExpiry } = event
  return tell('policy_expiry', event, {
    id: `policy_expiry_${gearId}_${policyId}`,
    metadata: { gearId, policyId, expiryDate, daysUntilExpiry },
  })
}

export function notifyGearPartialAcceptance(event: GearPartialAcceptance) {
  const { requestId, acceptedCount, declinedCount } = event
  return tell('gear_partial', event, {
    id: fixedId('gear_partial', requestId),
    metadata: { requestId, acceptedCount, declinedCount, groupId: `gear_request:${requestId ?? ''}` },
  })
}

/** The id by which the news of gear that was promised twice goes, once it no longer is. */
export const twiceNewsOf = (rentalId: string): string => `gear_twice_${rentalId}`

export function notifyGearTwice(event: GearTwice) {
  const { transactionId } = event
  return tell('gear_twice', event, {
    id: twiceNewsOf(transactionId),
    metadata: { transactionId, urgency: 'high', route: `/subrentals?focus=${transactionId}` },
  })
}

/** The id by which the news of gear for a deleted project goes, once nobody keeps it any more. */
export const keptNewsOf = (requestId: string): string => `gear_kept_${requestId}`

export function notifyGearKept(event: GearKept) {
  const { requestId } = event
  return tell('gear_kept', event, {
    id: keptNewsOf(requestId),
    metadata: { requestId, urgency: 'high', route: `/subrentals?request=${requestId}` },
  })
}

export function notifyDamageStatus(event: DamageStatus) {
  const { reportId, status } = event
  return tell('damage_status', event, {
    id: fixedId('damage', reportId, status),
    read: true, // people move their reports on themselves
    metadata: { reportId, route: `/damage-reports/${encodeURIComponent(reportId)}` },
  })
}

export function notifyMissingGear(
  id: string,
  { projectId, projectName, rowId, name, dayCount }: MissingGear,
) {
  const facts = { projectId, projectName, rowId, name, dayCount }
  return tell('missing_item_overdue', facts, {
    id,
    projectId,
    projectName,
    metadata: {
      itemId: rowId,
      daysOverdue: dayCount,
      urgency: 'high',
      route: returnChecklistPath(projectId),
    },
  })
}

const urgencies = new Map([
  ['active', 'info'],
  ['returned', 'success'],
  ['overdue', 'high'],
  ['borrowed', 'high'],
])

/** The id by which the news of late gear goes, once it is back or may stay for longer. */
export const lateNewsOf = (rentalId: string): string => `subrental_${rentalId}_overdue`

/** The same for gear that somebody has borrowed until a day. */
export const lateLoanNewsOf = (requestId: string, due: string): string =>
  `subrental_${requestId}:${due}_borrowed`

export async function notifySubrentalStatus(event: SubrentalStatus) {
  const { transactionId, status } = event
  const urgency = urgencies.get(status)
  if (!urgency) return null // Only what happens to the gear itself is told.
  return tell('subrental_status', event, {
    id: fixedId('subrental', transactionId, status),
    read: urgency !== 'high', // the others are steps that people take themselves
    metadata: { ...event, urgency, groupId: `subrental:${transactionId ?? ''}:${status}` },
  })
}
