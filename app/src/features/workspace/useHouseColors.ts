import { useEffect, useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { updateProject, useProject } from '@/core/projects'
import { useRecords } from '@/core/records'
import { useIsStateLoaded } from '@/core/state'
import { withHouseColors } from '@/data/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { isOfDirectory } from '@/data/rental-houses'

/**
 * Gives the rows of a project the colours of the user's rental houses. A house of the directory has one id for everybody: of a
 * shared project only the owner's colour counts, or two people would paint it in turn.
 */
export function useHouseColors(projectId: string): void {
  const isLoaded = useIsStateLoaded()
  const project = useProject(projectId)
  const { canEdit, isOwner } = useProjectAccess(projectId)
  const all = useRecords(userRentalHouses)
  const houses = useMemo(
    () => new Map(all.filter((house) => isOwner || !isOfDirectory(house)).map((house) => [house.id, house])),
    [all, isOwner],
  )
  useEffect(() => {
    if (!isLoaded || !canEdit || !project || withHouseColors(project, houses) === project) return
    updateProject(project.id, (current) => withHouseColors(current, houses), {
      skipHistory: true,
      keepLastEdited: true,
    })
  }, [isLoaded, canEdit, project, houses])
}
