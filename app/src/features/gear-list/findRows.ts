import type { Category, GearItem, Project } from '@/types'

export const findCategory = (project: Project | undefined, categoryId: string): Category | undefined =>
  project?.categories.find(({ id }) => id === categoryId) ??
  project?.temporaryGear.find(({ id }) => id === categoryId)

/** The rows with these ids, each with its category, in the order of the list. */
export function findRows(project: Project | undefined, ids: Iterable<string>) {
  const wanted = new Set(ids)
  return [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].flatMap((category) =>
    category.items.flatMap((item) => (wanted.has(item.id) ? [{ item, category }] : [])),
  )
}

export const findItems = (project: Project | undefined, ids: Iterable<string>): GearItem[] =>
  findRows(project, ids).map(({ item }) => item)
