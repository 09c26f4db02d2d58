import { Navigate, useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { ItemsPage } from './list/ItemsPage'

/** What the user owns. */
export default function OwnedGearRoute() {
  const { t } = useTranslation()
  const [search] = useSearchParams()
  // Labels and reminders name an item in their own ways.
  const named = search.get('item') || search.get('gear')
  if (named) return <Navigate replace to={`/owned-gear?focus=${encodeURIComponent(`gear:${named}`)}`} />
  return (
    <>
      <SeoHead title={t('ownedGear.title', 'Owned Gear')} />
      <ItemsPage />
    </>
  )
}
