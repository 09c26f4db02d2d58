import { useCallback } from 'react'
import { useTranslation } from '@/i18n'
import { useGearList } from './gearListView'
import { sectionName } from './gearWords'

/** Makes the category for the first item of a department and answers its id. */
export function useFirstCategory(): () => string {
  const { t } = useTranslation()
  const { view, actions } = useGearList()
  return useCallback(() => {
    const { section } = view.getState()
    // Categories of the camera department are known by their English names.
    const name = section === 'camera' ? 'Camera' : sectionName(t, section)
    return actions.addCategory(name, section)
  }, [t, view, actions])
}
