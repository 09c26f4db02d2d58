import { isEqual } from '@/shared/utils/difference'
import type { Project } from '@/types'

interface Versions {
  common?: Project | undefined
  mine?: Project | undefined
  theirs?: Project | undefined
}

/** What the rows of packages follow from. */
const causesIn = ({ settings, projectRequirements, cartsAccessories }: Project) => [
  settings?.cameraPackages,
  settings?.temporaryCameraPackages,
  projectRequirements?.lenses,
  cartsAccessories,
]

/**
 * Whether both sides changed cameras: then the rows of neither are right for both. Only the device that merged works them
 * out anew: the others take them as they come, and two that do so at once come to the same.
 */
export function haveCamerasMet({ common, mine, theirs }: Versions): boolean {
  if (!mine || !theirs) return false
  const isChanged = (side: Project, was: Project) => !isEqual(causesIn(side), causesIn(was))
  return isChanged(mine, common ?? theirs) && isChanged(theirs, common ?? mine)
}
