import { nameOf, withFields, withId, withShapes } from '@/shared/utils/shape'
import { normalizeCategories } from '../../normalizers/gearListNormalizer'
import type { ProjectTemplate } from '../templates'

const fields = {
  description: 'text',
  tags: 'texts',
  lastUsed: 'text',
  createdAt: 'text',
  updatedAt: 'text',
  useCount: 'number',
} as const

/** Reads the lists that a template has; one without them stays so. */
function readLists({ id, categories, temporaryGear }: ProjectTemplate): Partial<ProjectTemplate> {
  return {
    ...(categories && { categories: normalizeCategories(categories, id) }),
    ...(temporaryGear && { temporaryGear: normalizeCategories(temporaryGear, `${id}/temporary`) }),
  }
}

export default (stored: ProjectTemplate): ProjectTemplate =>
  withFields(withShapes(withId(stored), fields), {
    name: nameOf(stored.name),
    ...readLists(stored),
  })
