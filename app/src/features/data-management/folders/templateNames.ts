/*
 * Hands out a function that picks the name to show by a template's id. Four fixed ids get a
 * translated name and their stored one is ignored; with any other id the stored name comes back
 * unchanged.
 */
import type { FolderTemplate } from '@/data/records/folderTemplates'
import { useTranslation } from '@/i18n'

/** Names a template; those that come with the application have a name in each language. */
export function useTemplateName(): (template: Pick<FolderTemplate, 'id' | 'name'>) => string {
  const { t } = useTranslation()
  return ({ id, name }) => {
    switch (id) {
      case 'built-in-commercial':
        return t('dataManagement.templates.commercial', 'Commercial shoot')
      case 'built-in-feature':
        return t('dataManagement.templates.feature', 'Feature film')
      case 'built-in-documentary':
        return t('dataManagement.templates.documentary', 'Documentary')
      case 'built-in-stills':
        return t('dataManagement.templates.stills', 'Stills/photo')
      default:
        return name
    }
  }
}
