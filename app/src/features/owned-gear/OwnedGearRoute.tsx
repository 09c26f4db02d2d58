import { Navigate, useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { Segmented, SeoHead } from '@/shared/components'
import { ItemsPage } from './list/ItemsPage'
import { SetsPage } from './sets/SetsPage'

/** What the user owns. */
export default function OwnedGearRoute() {
  const { t } = useTranslation()
  const [search, setSearch] = useSearchParams()
  // Labels and reminders name an item in their own ways.
  const named = search.get('item') || search.get('gear')
  if (named) return <Navigate replace to={`/owned-gear?focus=${encodeURIComponent(`gear:${named}`)}`} />
  const isSets = search.get('tab') === 'sets'
  const tabs = (
    <Segmented
      label={t('ownedGear.view', 'View')}
      value={isSets ? 'sets' : 'items'}
      onChange={(view) => setSearch(view === 'sets' ? { tab: 'sets' } : {})}
      segments={[
        { value: 'items', label: t('ownedGear.items', 'Items') },
        { value: 'sets', label: t('ownedGear.sets.title', 'Sets') },
      ]}
    />
  )
  return (
    <>
      <SeoHead title={t('ownedGear.title', 'Owned Gear')} />
      {isSets ? <SetsPage tabs={tabs} /> : <ItemsPage tabs={tabs} />}
    </>
  )
}
