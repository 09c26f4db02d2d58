import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { countTakenUnits } from '@/data/calendar'
import { countUnits, isOutOfService } from '@/data/owned-gear'
import { projects } from '@/data/records/projects'
import { useListedGear } from './useListedGear'
import { useRentalsAhead } from './useRentalsAhead'

interface WantedDays {
  /** "YYYY-MM-DD"; without a first day nobody else has anything. */
  start: string
  end: string
  /** The project or sub-rental that is planned: what it has itself is free for it. */
  plannedFor?: string | undefined
}

/** How many units of an own item can go out on some days; undefined for what nobody owns here. */
export function useFreeGear({ start, end, plannedFor }: WantedDays) {
  const register = useListedGear()
  const allProjects = useRecords(projects)
  const rentals = useRentalsAhead()
  return useMemo(() => {
    const known = new Map(register.map((item) => [item.id, item]))
    const taken = countTakenUnits(allProjects, rentals, {
      periods: start ? [{ start, end: end && end >= start ? end : start }] : [],
      ...(plannedFor && { plannedFor }),
    })
    return (gearId: string | null | undefined): number | undefined => {
      const item = gearId ? known.get(gearId) : undefined
      if (!item) return undefined
      if (isOutOfService(item)) return 0
      return Math.max(0, countUnits(item) - item.__partUnits - (taken.get(item.id) ?? 0))
    }
  }, [register, allProjects, rentals, start, end, plannedFor])
}
