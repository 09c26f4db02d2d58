import { validateDataProject, validateShootingDay } from '../../data-management'
import { validateFolderTemplate } from '../../folder-templates'

export const dataProjects = validateDataProject
export const shootingDays = validateShootingDay

export const folderTemplates = (template: unknown): string | null => {
  const verdict = validateFolderTemplate(template)
  return verdict.ok ? null : verdict.error
}
