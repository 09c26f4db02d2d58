import type { GearItem, ProviderAssignment } from '@/types'

export const assignmentsOf = ({ providerAssignments }: GearItem): ProviderAssignment[] =>
  Array.isArray(providerAssignments) ? providerAssignments.filter(Boolean) : []

/**
 * Whether the units of a row have to be told apart: two houses that were asked for all of them both carry all, and a
 * single house brings all, but somebody who needs three may own two.
 */
export function isSplit({ quantity, providerAssignments }: GearItem): boolean {
  const units = (providerAssignments ?? []).map((assignment) => Number(assignment?.quantity) || 0)
  const all = Number(quantity) || 1
  const mayBePart = units.length > 1 || isOwnGear(providerAssignments?.[0]?.type)
  return mayBePart && units.every((count) => count > 0) && units.some((count) => count < all)
}

/** Gear of the user; "owned" is the older name. */
export const isOwnGear = (type: string | undefined): boolean => type === 'owned_user' || type === 'owned'
