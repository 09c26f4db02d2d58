import { useMemo } from 'react'
import { computeOwnGearROI } from '@/data/analytics'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import type { Project } from '@/types'

interface RoiSources {
  ownedGear: readonly OwnedGearItem[]
  timelineEvents: readonly OwnedGearTimelineEvent[]
  rentalTransactions: readonly RentalTransaction[]
  projects: readonly Project[]
}

/** Whether own gear pays for itself; reckoned again only when one of its sources changes. */
export const useOwnGearROI = ({ ownedGear, timelineEvents, rentalTransactions, projects }: RoiSources) =>
  useMemo(
    () => computeOwnGearROI(ownedGear, { timelineEvents, rentalTransactions, projects }),
    [ownedGear, timelineEvents, rentalTransactions, projects],
  )
