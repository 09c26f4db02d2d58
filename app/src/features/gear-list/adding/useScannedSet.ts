import { useMemo } from 'react'
import { useSharedGear } from '@/core/rental-houses'
import { useAppState } from '@/core/state'
import type { GearSet } from '@/data/records/gearSets'
import { findScannedGear } from './scannedGear'

/** The set that a label names by its id: one's own, or one that connections lend. */
export function useScannedSet(id: string | null): GearSet | undefined {
  const own = useAppState(({ gearSets }) => gearSets)
  const lent = useSharedGear()
  return useMemo(() => {
    const found =
      id && findScannedGear(`/scan?type=set&id=${encodeURIComponent(id)}`, [], [...own, ...lent.sets])
    return found && found.kind === 'set' ? found.set : undefined
  }, [id, own, lent])
}
