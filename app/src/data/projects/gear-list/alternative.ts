import type { GearItem } from '@/types'

/** The row without an alternative: a reason alone says nothing. */
export function withoutAlternative(item: GearItem): GearItem {
  const { alternativeName, alternativeReason, ...rest } = item
  return rest
}

/** What may come instead, and why, in one line; empty without an alternative. */
export const alternativeText = ({ alternativeName, alternativeReason }: GearItem): string =>
  alternativeName?.trim()
    ? [alternativeName, alternativeReason].flatMap((text) => text?.trim() || []).join(' – ')
    : ''
