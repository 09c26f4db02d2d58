import { dayNumber } from '@common/wallTime'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { type GearTitle, isOwnedGearThere, ownedGearTitle } from './ownedGear'

/** Time enough to book a workshop, or a new policy. */
const maintenanceReach = 14
const policyReach = 30

export interface DueMaintenance {
  gearId: string
  gearLabel: string
  maintenanceType: string
  dueDate: string
  daysUntil: number
  notes: string
}

/** Days until a day; negative once it is over, and NaN without one. */
const daysTo = (day: string | null, today: string) => dayNumber(day?.slice(0, 10)) - dayNumber(today)

/** What has to be looked after soon, or should have been: the nearest of each kind for each item. */
export function listDueMaintenance(
  items: readonly OwnedGearItem[],
  today: string,
  titleOf: GearTitle = ownedGearTitle,
): DueMaintenance[] {
  const due = items
    .filter((item) => isOwnedGearThere(item) && item.maintenance_reminder_enabled !== false)
    .flatMap((item) =>
      (item.maintenance_schedule ?? []).flatMap((entry) => {
        const daysUntil = daysTo(entry.due_date, today)
        if (entry.completed || !entry.due_date || !(daysUntil <= maintenanceReach)) return []
        const { due_date: dueDate, notes } = entry
        return [
          {
            gearId: item.id,
            gearLabel: titleOf(item) || 'Unknown Gear',
            maintenanceType: entry.type || 'service',
            dueDate,
            daysUntil,
            notes,
          },
        ]
      }),
    )
    .sort((a, b) => a.daysUntil - b.daysUntil)
  const keyOf = ({ gearId, maintenanceType }: DueMaintenance) => `${gearId} ${maintenanceType}`
  return [...new Map(due.toReversed().map((entry) => [keyOf(entry), entry])).values()].reverse()
}

export interface ExpiringPolicy {
  gearId: string
  gearLabel: string
  policyId: string
  provider: string
  policyNumber: string
  expiryDate: string
  /** Negative once the item is no longer insured. */
  daysUntilExpiry: number
}

/** Policies that end soon, and the last one of each item that no policy covers any more. The last day still counts. */
export const getExpiringPolicies = (
  items: readonly OwnedGearItem[],
  today: string,
  titleOf: GearTitle = ownedGearTitle,
): ExpiringPolicy[] =>
  items
    .filter((item) => isOwnedGearThere(item) && !item.excluded_from_insurance)
    .flatMap((item) => {
      const policies = (item.insurance_policies ?? [])
        .map((policy) => ({
          gearId: item.id,
          gearLabel: titleOf(item) || 'Unknown Gear',
          policyId: policy.id,
          provider: policy.provider,
          policyNumber: policy.policy_number,
          expiryDate: policy.expiry_date ?? '',
          // A policy without an end goes on.
          daysUntilExpiry: policy.expiry_date ? daysTo(policy.expiry_date, today) : Number.POSITIVE_INFINITY,
        }))
        .sort((a, b) => a.daysUntilExpiry - b.daysUntilExpiry)
      const valid = policies.filter(({ daysUntilExpiry }) => daysUntilExpiry >= 0)
      return valid.length
        ? valid.filter(({ daysUntilExpiry }) => daysUntilExpiry <= policyReach)
        : policies.slice(-1)
    })
    .sort((a, b) => a.daysUntilExpiry - b.daysUntilExpiry)
