import { sharedId } from '@/shared/utils/stableId'
import type { Category, Project } from '@/types'
import { homeOf } from '../cameras/rowKeys'

type Place = Pick<Category, 'name' | 'department' | 'packageCardId'>

/** What a category is on all devices: a name within its department, or on the card of a camera that is there for some days. */
export const categorySeed = (
  projectId: string | undefined,
  { name, department = 'camera', packageCardId }: Place,
): string =>
  packageCardId
    ? `${projectId} true ${homeOf({ category: name, packageCardId })}`
    : `${projectId}/${department}/${name.trim().toLowerCase()}`

/**
 * The id for a new category. Two people who each begin the same one without a network mean one category, and get one:
 * joined afterwards, it would look to others as if somebody had removed a list with all its gear.
 */
export function categoryIdFor(
  holder: Partial<Pick<Project, 'id' | 'categories' | 'temporaryGear'>> | undefined,
  place: Place,
): string {
  // The one that has this id may have got another name since.
  const all = [...(holder?.categories ?? []), ...(holder?.temporaryGear ?? [])]
  return sharedId(categorySeed(holder?.id, place), all)
}
