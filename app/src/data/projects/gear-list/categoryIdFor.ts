import { sharedId } from '@/shared/utils/stableId'
import type { Category, Project } from '@/types'

/**
 * The id for a new category. Two people who each begin the same one without a network mean one category, and get one:
 * joined afterwards, it would look to others as if somebody had removed a list with all its gear.
 */
export function categoryIdFor(
  holder: Partial<Pick<Project, 'id' | 'categories' | 'temporaryGear'>> | undefined,
  { name, department = 'camera' }: Pick<Category, 'name' | 'department'>,
): string {
  // The one that has this id may have got another name since.
  const all = [...(holder?.categories ?? []), ...(holder?.temporaryGear ?? [])]
  return sharedId(`${holder?.id}/${department}/${name.trim().toLowerCase()}`, all)
}
