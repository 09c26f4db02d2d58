import type { GearItem, ProviderAssignment } from '@/types'

const withoutAgreement = ({
  agreedRate,
  agreedDays,
  agreedCurrency,
  joinedIds,
  _requestStatus,
  ...assignment
}: ProviderAssignment): ProviderAssignment => assignment

/** A copied row: neither a rental house nor a colleague has heard of it yet. What was struck out stays so. */
export function notYetOrdered(item: GearItem): GearItem {
  const { status, providerAssignments } = item
  return {
    ...item,
    ...(status && status !== 'canceled' && { status: 'needed' as const }),
    ...(Array.isArray(providerAssignments) && {
      providerAssignments: providerAssignments.map(withoutAgreement),
    }),
  }
}
