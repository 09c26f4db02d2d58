import { useSyncExternalStore } from 'react'
import { toIsoDay } from '@/shared/utils/dates'
import { subscribeToClock } from './useNow'

/** The calendar day ("YYYY-MM-DD") on this device, also where the page stays open overnight. */
export const useToday = (): string => useSyncExternalStore(subscribeToClock, () => toIsoDay())
