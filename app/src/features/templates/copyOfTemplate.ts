import { buildDuplicateName } from '@/data/projects'
import type { ProjectTemplate } from '@/data/records/templates'
import { translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'

/** The ids inside may stay: a project that starts from a template gets its own. */
export const copyOfTemplate = (
  template: ProjectTemplate,
  others: readonly ProjectTemplate[],
): ProjectTemplate => ({
  ...template,
  id: generateId(),
  name: buildDuplicateName(template.name, others, translate),
  lastUsed: null,
  useCount: 0,
})
