import { Navigate, useSearchParams } from 'react-router'
import { useRecords } from '@/core/records'
import { itemIdOfUnit } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { GearTabs } from '@/shared/components/GearTabs'
import { ItemsPage } from './list/ItemsPage'
import { SetsPage } from './sets/SetsPage'

/** What the user owns. */
export default function OwnedGearRoute() {
  const { t } = useTranslation()
  const [search] = useSearchParams()
  // Labels and reminders name an item in their own ways.
  const named = search.get('item') || search.get('gear')
  const register = useRecords(ownedGear)
  if (named) {
    const id = itemIdOfUnit(named, search.get('unit') ?? '', register)
    return <Navigate replace to={`/owned-gear?focus=${encodeURIComponent(`gear:${id}`)}`} />
  }
  const isSets = search.get('tab') === 'sets'
  const tabs = <GearTabs current={isSets ? 'sets' : 'items'} />
  return (
    <>
      <SeoHead title={t('ownedGear.title', 'Owned Gear')} />
      {isSets ? <SetsPage tabs={tabs} /> : <ItemsPage tabs={tabs} />}
    </>
  )
}
