import { useMemo } from 'react'
import { computeOwnGearROI } from '@/data/analytics'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { useNamedGear } from '@/shared/hooks/device/useGearTitle'
import type { Project } from '@/types'

interface RoiSources {
  ownedGear: readonly OwnedGearItem[]
  timelineEvents: readonly OwnedGearTimelineEvent[]
  rentalTransactions: readonly RentalTransaction[]
  projects: readonly Project[]
}

/** Whether own gear pays for itself; reckoned again only when one of its sources changes. */
export function useOwnGearROI({ ownedGear, timelineEvents, rentalTransactions, projects }: RoiSources) {
  const gear = useNamedGear(ownedGear)
  return useMemo(
    () => computeOwnGearROI(gear, { timelineEvents, rentalTransactions, projects }),
    [gear, timelineEvents, rentalTransactions, projects],
  )
}
