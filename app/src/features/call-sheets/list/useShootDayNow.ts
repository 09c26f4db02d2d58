import { useSyncExternalStore } from 'react'
import { shootDayNow } from '@/core/data-management'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'

/** The day that a project works on: after midnight still the one before, as long as its night goes on. */
export const useShootDayNow = (dashboardProjectId: string): string =>
  useSyncExternalStore(subscribeToClock, () => shootDayNow({ dashboardProjectId }))
