/*
 * Moves rows in two passes: the first takes them out of their categories and collects them by
 * target, the second appends them there. The collection is keyed by the category objects
 * themselves, so a target must stay the same object until the second pass.
 */
import type { Category, Department, GearItem, Project } from '@/types'
import { categoryIdFor } from './categoryIdFor'

/**
 * A category without a department counts as camera.
 */
const departmentOf = ({ department }: Category): Department => department || 'camera'

/** Moves rows of the permanent list into the categories of the same name in another department. */
export function moveRowsToDepartment(
  project: Project,
  itemIds: readonly string[],
  department: Department,
): { project: Project; movedCount: number } {
  const wanted = new Set(itemIds)
  const targets = new Map<string, Category>()
  for (const category of project.categories) {
    // If two categories here share a name, the later one receives the rows.
    if (departmentOf(category) === department) targets.set(category.name ?? '', category)
  }
  const received = new Map<Category, GearItem[]>()
  const created: Category[] = []
  let movedCount = 0
  const kept = project.categories.map((category) => {
    // Rows that are already in the department stay where they are and don't count as moved.
    if (departmentOf(category) === department) return category
    const moved = category.items.filter(({ id }) => wanted.has(id))
    if (!moved.length) return category
    movedCount += moved.length
    const name = category.name ?? ''
    let target = targets.get(name)
    if (!target) {
      // Includes categories created in this run, which the project doesn't have yet.
      const all = { ...project, categories: [...project.categories, ...created] }
      const id = categoryIdFor(all, { name, department })
      target = { id, name, department, notes: '', items: [] }
      targets.set(name, target)
      created.push(target)
    }
    received.set(target, [...(received.get(target) ?? []), ...moved])
    // A category that loses its last row stays in the list, empty.
    return { ...category, items: category.items.filter(({ id }) => !wanted.has(id)) }
  })
  if (!movedCount) return { project, movedCount }
  const categories = [...kept, ...created].map((category) => {
    const added = received.get(category)
    return added ? { ...category, items: [...category.items, ...added] } : category
  })
  return { project: { ...project, categories }, movedCount }
}
