import { createContext } from 'react'
import { findProject } from '@/core/projects'
import { openComments } from '@/shared/services/talkState'

/** How many comments wait at each row and category. */
export const CommentCountsContext = createContext<ReadonlyMap<string, number>>(new Map())

/** Answers whether the row is still there. */
export function openItemComments(projectId: string, itemId: string): boolean {
  const project = findProject(projectId)
  const item = [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])]
    .flatMap(({ items }) => items)
    .find(({ id }) => id === itemId)
  if (item) openComments({ projectId, ids: [itemId], name: item.name, isItem: true })
  return !!item
}
