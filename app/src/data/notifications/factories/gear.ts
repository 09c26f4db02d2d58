import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { days, fixedId } from './words'

interface MaintenanceDue {
  gearId?: string
  gearLabel: string
  maintenanceType: string
  dueDate?: string
  daysUntil: number
  notes?: string
}

export function notifyMaintenanceDue(event: MaintenanceDue) {
  const { gearId, gearLabel, maintenanceType, daysUntil, notes } = event
  const [when, text, urgency] =
    daysUntil < 0
      ? ['Overdue', `is overdue by ${days(-daysUntil)}`, 'critical']
      : daysUntil === 0
        ? ['Due Today', 'is due today', 'high']
        : daysUntil === 1
          ? ['Due Tomorrow', 'is due tomorrow', 'medium']
          : ['Due Soon', `due in ${days(daysUntil)}`, 'low']
  return notificationAddHandler({
    id: fixedId('maintenance', gearId, maintenanceType),
    type: 'maintenance',
    title: `🔧 Maintenance ${when}: ${gearLabel}`,
    message: `${maintenanceType} maintenance ${text}.${notes ? ` Notes: ${notes}` : ''}`,
    metadata: { ...event, urgency, isOverdue: daysUntil < 0, isDueToday: daysUntil === 0 },
  })
}

interface InsuranceExpiry {
  gearId: string
  gearLabel: string
  policyProvider: string
  policyNumber: string
  expiryDate?: string
  daysUntilExpiry: number
  groupId?: string
}

export function notifyInsuranceExpiry(event: InsuranceExpiry) {
  const { gearId, gearLabel, policyProvider, policyNumber, daysUntilExpiry: left } = event
  const id = event.groupId || `insurance_expiry:${gearId}`
  const [when, text, urgency] =
    left < 0
      ? ['Expired', `expired ${days(-left)} ago`, 'critical']
      : left === 0
        ? ['Expires Today', 'expires today', 'high']
        : [left <= 7 ? 'Expires Soon' : 'Expiring', `expires in ${days(left)}`, left <= 7 ? 'high' : 'medium']
  return notificationAddHandler({
    id,
    type: 'insurance_expiry',
    title: `🛡️ Insurance ${when}: ${gearLabel}`,
    message: `${policyProvider} policy #${policyNumber} ${text}.`,
    metadata: { ...event, urgency, isExpired: left < 0, groupId: id },
  })
}

interface PolicyExpiry {
  gearId: string
  gearName: string
  policyId: string
  provider?: string
  expiryDate?: string
  daysUntilExpiry: number
}

export function notifyPolicyExpiry(event: PolicyExpiry) {
  const { gearId, gearName, policyId, provider, expiryDate, daysUntilExpiry } = event
  const when =
    daysUntilExpiry <= 0 ? 'today' : daysUntilExpiry === 1 ? 'tomorrow' : `in ${days(daysUntilExpiry)}`
  return notificationAddHandler({
    id: `policy_expiry_${gearId}_${policyId}`,
    type: 'policy_expiry',
    title: 'Insurance policy expiring',
    message: `${gearName}${provider ? ` (${provider})` : ''} — policy expires ${when}`,
    metadata: { gearId, policyId, expiryDate, daysUntilExpiry },
  })
}

interface GearPartialAcceptance {
  requestId?: string
  projectTitle: string
  ownerName: string
  acceptedCount: number
  declinedCount: number
}

export const notifyGearPartialAcceptance = ({
  requestId,
  projectTitle,
  ownerName,
  acceptedCount,
  declinedCount,
}: GearPartialAcceptance) =>
  notificationAddHandler({
    id: fixedId('gear_partial', requestId),
    type: 'gear_partial',
    title: `Partial acceptance from ${ownerName}`,
    message: `"${projectTitle}" — ${acceptedCount} accepted, ${declinedCount} declined. Reassign declined items.`,
    metadata: { requestId, acceptedCount, declinedCount, groupId: `gear_request:${requestId ?? ''}` },
  })

const subrentalTexts = (renter: string) =>
  new Map([
    [
      'active',
      [`📤 Sub-Rental Active: ${renter}`, 'Gear has been checked out and sub-rental is now active.', 'info'],
    ],
    [
      'returned',
      [`📥 Sub-Rental Returned: ${renter}`, 'Gear has been returned and sub-rental is completed.', 'success'],
    ],
    ['overdue', [`⚠️ Sub-Rental Overdue: ${renter}`, `Gear return from ${renter} is overdue.`, 'high']],
  ] as const)

interface SubrentalStatus {
  transactionId?: string
  renterName: string
  status: string
}

/** Only what happens to the gear itself is told. */
export async function notifySubrentalStatus(event: SubrentalStatus) {
  const { transactionId, renterName, status } = event
  const texts = subrentalTexts(renterName).get(status as 'active')
  if (!texts) return null
  const [title, message, urgency] = texts
  return notificationAddHandler({
    id: fixedId('subrental', transactionId, status),
    type: 'subrental_status',
    title,
    message,
    metadata: { ...event, urgency, groupId: `subrental:${transactionId ?? ''}:${status}` },
  })
}
