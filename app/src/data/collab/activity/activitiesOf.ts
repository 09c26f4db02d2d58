import type { Project } from '@/types'
import { diffCategoryActivity, diffItemActivity, diffVersionActivity } from './activityDiffs'
import type { ActivityEntry } from './activityEntry'
import { diffFieldActivity } from './fieldEdits'

const gearOf = ({ categories, temporaryGear }: Project) => [...(categories ?? []), ...(temporaryGear ?? [])]

/** What the other members of a project read of an edit. */
export function activitiesOf(before: Project, after: Project): ActivityEntry[] {
  const entries = [
    ...diffVersionActivity(before.versionHistory, after.versionHistory),
    ...diffFieldActivity(before, after),
  ]
  // A version without categories says nothing about them.
  if (!before.categories || !after.categories) return entries
  const gear = [gearOf(before), gearOf(after)] as const
  return [...entries, ...diffCategoryActivity(...gear), ...diffItemActivity(...gear)]
}
