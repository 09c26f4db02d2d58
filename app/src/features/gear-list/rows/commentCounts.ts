import { createContext } from 'react'
import { gearItemOf } from '@/core/projects'
import type { GearHolder } from '@/core/projects/gearHolders'
import { openComments } from '@/shared/services/talkState'

/** How many comments wait at each row and category. */
export const CommentCountsContext = createContext<ReadonlyMap<string, number>>(new Map())

/** Answers whether the row is still there. */
export function openItemComments(holder: GearHolder, itemId: string): boolean {
  const item = gearItemOf(holder.find(), itemId)
  if (item) openComments({ projectId: holder.id, ids: [itemId], name: item.name, isItem: true })
  return !!item
}
