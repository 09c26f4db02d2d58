import { useCallback } from 'react'
import { useTranslation } from '@/i18n'
import { useSectionName } from '@/shared/components/DevicePicker/sectionNames'

/** Names a gear category by its slug; "" is for items without one. */
export function useCategoryName() {
  const { t } = useTranslation()
  const sectionName = useSectionName()
  return useCallback(
    (slug: string) => (slug ? sectionName(slug) : t('ownedGear.noCategory', 'Without category')),
    [sectionName, t],
  )
}
