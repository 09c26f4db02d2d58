import { useAppState } from '@/core/state'
import { isOwnedGearDeleted } from '@/data/owned-gear'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { type TourNeed, tourMeta } from './tourMeta'

export interface Preflight {
  /** What each tour still lacks, the first thing first. */
  byTour: ReadonlyMap<string, TourNeed>
}

/** Looks before somebody starts, so that no tour ends at an empty page. */
export function usePreflight(): Preflight {
  const hasProject = useAppState(({ projects }) => projects.some(({ deletedAt }) => !deletedAt))
  const hasOwnedGear = useAppState(({ ownedGear }) => ownedGear.some((item) => !isOwnedGearDeleted(item)))
  const hasTimesheet = useAppState(({ timesheetProjects }) =>
    timesheetProjects.some(({ deleted }) => !deleted),
  )
  const hasAccount = Boolean(useAuthContext().auth.user)
  const has: Record<TourNeed, boolean> = {
    project: hasProject,
    ownedGear: hasOwnedGear,
    timesheet: hasTimesheet,
    account: hasAccount,
  }
  return {
    byTour: new Map(
      [...tourMeta].flatMap(([id, { needs = [] }]) => {
        const lacking = needs.find((need) => !has[need])
        return lacking ? [[id, lacking] as const] : []
      }),
    ),
  }
}
