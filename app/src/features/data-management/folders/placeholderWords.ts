/*
 * Hands out a function that turns a placeholder key into its translated word, with an English text
 * beside each translation key. The switch has no default, so a key added to Placeholder needs a
 * case here too.
 */
import type { Placeholder } from '@/data/folder-templates'
import { useTranslation } from '@/i18n'

export function usePlaceholderWord(): (key: Placeholder) => string {
  const { t } = useTranslation()
  return (key) => {
    switch (key) {
      case 'date':
        return t('dataManagement.placeholder.date', 'Date')
      case 'shootDay':
        return t('dataManagement.placeholder.shootDay', 'Day')
      case 'projectName':
        return t('dataManagement.placeholder.projectName', 'Project')
      case 'cameraName':
        return t('dataManagement.placeholder.cameraName', 'Camera')
      case 'cameraLetter':
        return t('dataManagement.placeholder.cameraLetter', 'Letter')
      case 'reelNumber':
        return t('dataManagement.placeholder.reelNumber', 'Reel')
    }
  }
}
