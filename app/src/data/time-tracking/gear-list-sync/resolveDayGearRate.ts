import { calculateGearSetPricing, usualDayRate } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'

/** Gear that somebody may have used on a day. */
export type GearCandidate =
  | { kind: 'gear'; refId: string; reference: OwnedGearItem }
  | { kind: 'set'; refId: string; reference: GearSet }
  | { kind: 'catalog'; refId: string; reference?: unknown }

interface RateSources {
  gearSets: readonly GearSet[]
  ownedGear: readonly OwnedGearItem[]
  currency?: string
}

/** What a day with it costs; null where nobody named a price. */
export function resolveDayGearRate(
  candidate: GearCandidate | null | undefined,
  { gearSets, ownedGear, currency = 'EUR' }: RateSources,
): { rate: number | null; currency: string } {
  if (!candidate?.reference || candidate.kind === 'catalog') return { rate: null, currency }
  if (candidate.kind === 'set') {
    const set = gearSets.find(({ id }) => id === candidate.refId) ?? candidate.reference
    const rate = calculateGearSetPricing(set, ownedGear)?.day ?? null
    return { rate, currency: set.currency || currency }
  }
  const { reference } = candidate
  const rate = usualDayRate(reference, reference)
  return { rate: rate > 0 ? rate : null, currency }
}
