import type { Category, Project } from '@/types'
import { newProject } from '../newProject'
import { insertByCategoryOrder } from './categoryOrder'
import { withOwnRows } from './generatedRows'

/** "replace" puts cameras and gear in place of those that are there; "merge" adds the gear to them. */
export type GearMode = 'merge' | 'replace'

/** Rows join the category of their name. Dated gear keeps categories of its own. */
function merged(present: readonly Category[], added: readonly Category[]): Category[] {
  let categories = [...present]
  for (const category of withOwnRows(added)) {
    if (!category.items.length) continue
    const index = categories.findIndex(
      ({ name, department, packageCardId }) =>
        name === category.name && department === category.department && !packageCardId,
    )
    const same = categories[index]
    categories = same
      ? categories.with(index, { ...same, items: [...same.items, ...category.items] })
      : insertByCategoryOrder(categories, [category])
  }
  return categories
}

/** The project with the gear of another set-up, such as a template, whose ids are new already. */
export function withGearOf(project: Project, setUp: Partial<Project>, mode: GearMode): Project {
  if (mode === 'merge') {
    return {
      ...project,
      categories: merged(project.categories, setUp.categories ?? []),
      temporaryGear: [...project.temporaryGear, ...withOwnRows(setUp.temporaryGear ?? [])],
    }
  }
  const { categories, temporaryGear, settings } = newProject(setUp, [])
  const { cameraPackages, temporaryCameraPackages } = settings ?? {}
  return {
    ...project,
    categories,
    temporaryGear,
    settings: { ...project.settings, cameraPackages, temporaryCameraPackages },
  }
}
