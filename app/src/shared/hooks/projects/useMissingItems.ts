import { useMemo, useSyncExternalStore } from 'react'
import { useAppState } from '@/core/state'
import {
  countReturnListChanges,
  findMissingItems,
  type MissingItem,
  subscribeToReturnLists,
} from '@/data/checklists'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useNow } from '@/shared/hooks/ui/useNow'

/** What is missing of these projects since their return was finalised; of all projects without ids. */
export function useMissingItems(projectIds?: readonly string[]): readonly MissingItem[] {
  const projects = useAppState((state) => state.projects)
  const ownedGear = useAppState((state) => state.ownedGear)
  const titleOf = useGearTitle()
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  const now = useNow()
  const ids = projectIds?.join() ?? null
  const wanted = useMemo(
    () => (ids === null ? projects : projects.filter(({ id }) => ids.split(',').includes(id))),
    [projects, ids],
  )
  const changes = useSyncExternalStore(subscribeToReturnLists, countReturnListChanges)
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each change the lists are read again
  return useMemo(
    () => findMissingItems({ projects: wanted, ownedGear, titleOf, rentalHouses, now }),
    [wanted, ownedGear, titleOf, rentalHouses, now, changes],
  )
}
