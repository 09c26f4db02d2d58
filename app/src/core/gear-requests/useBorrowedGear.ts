import type { Category } from '@/types'
import { useAppStateShallow } from '../state'

const known = new WeakMap<Category, boolean>()

/**
 * Whether something in a category belongs to a connection. Asked with each edit, of thousands of rows that
 * stay as they are.
 */
function isBorrowed(category: Category): boolean {
  const isFound =
    known.get(category) ??
    category.items.some(({ providerAssignments }) =>
      providerAssignments?.some(({ _sharedFromUserId }) => _sharedFromUserId),
    )
  known.set(category, isFound)
  return isFound
}

/** The categories of a project in which something belongs to a connection. */
export const useBorrowedGear = (projectId: string): readonly Category[] =>
  useAppStateShallow(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    return [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].filter(isBorrowed)
  })
