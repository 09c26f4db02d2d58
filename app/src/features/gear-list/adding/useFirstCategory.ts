import { useCallback } from 'react'
import { sectionName, sectionOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useGearList } from '../gearListView'

/** Makes the category for the first item of a department and answers its id; one that a search hides is not new. */
export function useFirstCategory(): () => string {
  const { t } = useTranslation()
  const { holder, view, actions } = useGearList()
  return useCallback(() => {
    const { section } = view.getState()
    // Categories of the camera department are known by their English names.
    const name = section === 'camera' ? 'Camera' : sectionName(t, section)
    const known = holder.find()?.categories.filter((category) => sectionOf(category) === section)
    const category = known?.find((candidate) => candidate.name === name) ?? known?.[0]
    return category?.id ?? actions.addCategory(name, section)
  }, [t, holder, view, actions])
}
