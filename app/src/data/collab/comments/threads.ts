import type { ProjectComment } from './comments'

export interface Thread {
  /** The id of the comment that began the thread. */
  id: string
  isSettled: boolean
  /** The oldest first. */
  comments: readonly ProjectComment[]
}

/** The oldest first. */
export const byAge = (one: ProjectComment, other: ProjectComment) =>
  one.created_at < other.created_at || (one.created_at === other.created_at && one.id < other.id) ? -1 : 1

/** What was written at some places of the gear list, the oldest thread first. */
export function threadsAt(comments: readonly ProjectComment[], placeIds: readonly string[]): Thread[] {
  const threads = new Map<string, ProjectComment[]>()
  for (const comment of comments.filter(({ place_id }) => placeIds.includes(place_id)).sort(byAge)) {
    const id = comment.thread_id ?? comment.id
    threads.set(id, [...(threads.get(id) ?? []), comment])
  }
  return [...threads].map(([id, own]) => ({
    id,
    isSettled: own.some((comment) => comment.id === id && comment.is_settled),
    comments: own,
  }))
}

/** How many comments wait at each place: those of settled threads don't. */
export function countOpenComments(comments: readonly ProjectComment[]): ReadonlyMap<string, number> {
  const settled = new Set(comments.flatMap(({ id, is_settled }) => (is_settled ? [id] : [])))
  const counts = new Map<string, number>()
  for (const { id, thread_id, place_id } of comments) {
    if (!settled.has(thread_id ?? id)) counts.set(place_id, (counts.get(place_id) ?? 0) + 1)
  }
  return counts
}
