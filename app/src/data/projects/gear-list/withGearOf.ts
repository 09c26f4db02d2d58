import type { Category, Project } from '@/types'
import { listCameraPackageLetters } from '../cameras/cameraLetters'
import { newProject } from '../newProject'
import { categoryIdFor } from './categoryIdFor'
import { insertByCategoryOrder } from './categoryOrder'
import { withOwnRows } from './generatedRows'
import { isMirrored } from './rowEdits'

/**
 * "replace" puts cameras and gear in place of those that are there, "merge" adds the gear to them. Where a set-up has no
 * cameras, those of the project stay.
 */
export type GearMode = 'merge' | 'replace'

/** Rows join the category of their name. Dated gear keeps categories of its own. */
function merged(project: Project, added: readonly Category[]): Category[] {
  let { categories } = project
  for (const category of withOwnRows(added)) {
    if (!category.items.length) continue
    const index = categories.findIndex(
      ({ name, department = 'camera', packageCardId }) =>
        name === category.name && department === (category.department ?? 'camera') && !packageCardId,
    )
    const same = categories[index]
    categories = same
      ? categories.with(index, { ...same, items: [...same.items, ...category.items] })
      : insertByCategoryOrder(categories, [
          { ...category, id: categoryIdFor({ ...project, categories }, category) },
        ])
  }
  return categories
}

/** Whether replacing the gear leaves the project's cameras: a mere gear list has none to put in their place. */
export const keepsCameras = (project: Project, setUp: Partial<Project>): boolean =>
  listCameraPackageLetters(project).length > 0 && listCameraPackageLetters(setUp).length === 0

/** Without what people have put on the list; the rows that cameras and timesheets write follow those. */
const withoutOwnRows = (categories: readonly Category[]): Category[] =>
  categories.map((category) => ({
    ...category,
    items: category.items.filter((item) => item.source || item.generatedAs || isMirrored(item)),
  }))

/** The project with the gear of another set-up, such as a template, whose ids are new already. */
export function withGearOf(project: Project, setUp: Partial<Project>, mode: GearMode): Project {
  if (mode === 'merge') {
    return {
      ...project,
      categories: merged(project, setUp.categories ?? []),
      temporaryGear: [...project.temporaryGear, ...withOwnRows(setUp.temporaryGear ?? [])],
    }
  }
  if (keepsCameras(project, setUp)) {
    const categories = withoutOwnRows(project.categories).filter(({ items }) => items.length)
    const temporaryGear = withoutOwnRows(project.temporaryGear).filter(({ items }) => items.length)
    return withGearOf({ ...project, categories, temporaryGear }, setUp, 'merge')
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
