import type { Category, GearItem, Project } from '@/types'
import { categoryIdFor } from './categoryIdFor'
import { insertByCategoryOrder } from './categoryOrder'

/** A new row with the category where such gear stands. */
export interface PlacedRow {
  place: Pick<Category, 'name' | 'department'>
  row: GearItem
}

/** The project with new rows, each in its category, which is made where there is none. */
export function withRowsInPlace(project: Project, rows: readonly PlacedRow[]): Project {
  let { categories } = project
  for (const { place, row } of rows) {
    const index = categories.findIndex(
      ({ name, department = 'camera' }) =>
        name === place.name && department === (place.department ?? 'camera'),
    )
    const category = categories[index]
    categories = category
      ? categories.with(index, { ...category, items: [...category.items, row] })
      : insertByCategoryOrder(categories, [
          { id: categoryIdFor({ ...project, categories }, place), notes: '', ...place, items: [row] },
        ])
  }
  return { ...project, categories }
}
