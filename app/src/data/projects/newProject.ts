import { generateId } from '@/shared/utils/generateId'
import { freeSlug } from '@/shared/utils/slugs'
import { stableId } from '@/shared/utils/stableId'
import type { Category, Project } from '@/types'
import { newCameraPackage } from './cameras/cameraPackages'
import { withOwnRows } from './gear-list/generatedRows'
import { tabsOfNext } from './projectTabs'

/** Completes what the user filled in; a new project has one empty camera package. */
export function newProject(draft: Partial<Project>, projects: readonly Project[]): Project {
  const name = draft.name ?? ''
  const id = draft.id || generateId()
  const { categories = [], temporaryGear = [] } = draft
  // Rows that come without their packages, as from a template, would vanish with the first edit of a package.
  const keepRows = draft.settings?.cameraPackages ? (rows: Category[]) => rows : withOwnRows
  return {
    version: 1,
    ...tabsOfNext(projects),
    ...draft,
    categories: keepRows(categories),
    temporaryGear: keepRows(temporaryGear),
    id,
    name,
    slug: draft.slug || freeSlug(name, projects),
    settings: {
      ...draft.settings,
      // Two devices may make the same project, as of one quote. Together they have one camera.
      cameraPackages: draft.settings?.cameraPackages ?? [
        { ...newCameraPackage(), id: stableId(`${id} camera`) },
      ],
      temporaryCameraPackages: draft.settings?.temporaryCameraPackages ?? [],
    },
  }
}
