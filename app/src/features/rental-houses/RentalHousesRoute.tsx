/*
 * Draws the page on which people browse, add, import, share and delete rental houses. Stored
 * houses and the catalogues of colleagues are brought into one shape, filtered together and handed
 * to useListPage, which gets the search, the grouping and the lookup by id as well. Its result
 * drives ListPage, and the detail beside the list depends on whether the open entry is a shared
 * catalogue. The route itself holds the filter, the order and the state of the form, import and
 * sharing dialogs, while useHouseRemoval keeps that of the deletion and gives back a dialog to
 * draw.
 */
import { HardDriveDownload } from 'lucide-react'
import { useCallback, useDeferredValue, useMemo, useState } from 'react'
import { useRentalHouses, useSharedCatalogues } from '@/core/rental-houses'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead, Slate, SlateCell } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { searchTexts } from '@/shared/utils/searchUtils'
import { HouseDetail } from './HouseDetail'
import { HouseFacets } from './HouseFacets'
import { houseColumns } from './houseColumns'
import {
  allHouses,
  countryOf,
  filterHouses,
  groupHouses,
  type HouseOrder,
  type HouseView,
  type ListedHouse,
  toListed,
} from './houseView'
import { OrderMenu } from './OrderMenu'
import { SharedDetail } from './SharedDetail'
import { useHouseRemoval } from './useHouseRemoval'

/**
 * React's lazy components need a default export. This module exports HouseForm by name, so the
 * loader wraps it; ShareGearDialog below is imported as it is.
 */
const HouseForm = lazyWithRetry(async () => ({ default: (await import('./HouseForm')).HouseForm }), {
  componentName: 'HouseForm',
})

const ImportHousesDialog = lazyWithRetry(
  async () => ({ default: (await import('./ImportHousesDialog')).ImportHousesDialog }),
  { componentName: 'ImportHousesDialog' },
)

const ShareGearDialog = lazyWithRetry(() => import('@/shared/components/gear-sharing/ShareGearDialog'), {
  componentName: 'ShareGearDialog',
})

/**
 * The search reads __country, not the stored country, so people find a house by the country name
 * that the list shows them.
 */
const search = searchTexts(({ name, city, __country, address, contact_person }: ListedHouse) => [
  name,
  city,
  __country,
  address,
  contact_person,
])

/** Who rents out gear: known houses, and those that the user has written down. */
export default function RentalHousesRoute() {
  const { t, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const stored = useRentalHouses()
  // Each stored house is copied with its country name added. The locale is a dependency because a
  // change of language changes these names, and with them the search, the filter and the sorting.
  const houses = useMemo(
    () => stored.map((house): ListedHouse => ({ ...house, __country: countryOf(house, locale) })),
    [stored, locale],
  )
  const catalogues = useSharedCatalogues()
  const shared = useMemo(
    () => catalogues.map((catalogue) => toListed(catalogue, locale)),
    [catalogues, locale],
  )
  // The filter starts with all houses whenever the route mounts, whereas the order below goes
  // through usePersistedState.
  const [view, setView] = useState<HouseView>(allHouses)
  const [order, setOrder] = usePersistedState<HouseOrder>('rentalHouseOrder', 'name')
  // Null means that no form is open. An object without an id opens the form for a new house, one
  // with an id for a stored house. The form then gets the record from stored, not the listed copy
  // with its added __country, and its key changes with the id, so that React doesn't carry the
  // state of one house over to another.
  const [edited, setEdited] = useState<Partial<UserRentalHouse> | null>(null)
  const [isImporting, setIsImporting] = useState(false)
  // Only the id is kept. The house is looked up in stored on each render, so the dialog works on
  // the current record and disappears once that record is gone.
  const [sharedId, setSharedId] = useState<string | null>(null)
  const sharedHouse = stored.find(({ id }) => id === sharedId)
  usePreload(HouseForm)

  // The facets get view and answer a click at once. The list filters by the deferred value, which
  // React may bring up to date a little later, so a long list doesn't hold up the click.
  const settledView = useDeferredValue(view)
  // entries and groups are memoized, so they keep their identity until the houses, the settled
  // filter, the order or the language change. Leaving one of these out of the dependencies would
  // leave the list with old data or old titles.
  const page = useListPage({
    entries: useMemo(() => filterHouses([...houses, ...shared], settledView), [houses, shared, settledView]),
    address: 'house',
    search,
    groups: useCallback(
      (entries: readonly ListedHouse[]) =>
        groupHouses(entries, order, {
          locale,
          favorites: t('rentalHouses.favorites', 'Favorites'),
          others: t('rentalHouses.others', 'Others'),
          shared: t('rentalHouses.shared', 'Shared with me'),
        }),
      [order, locale, t],
    ),
    // The lookup goes through the unfiltered houses, so an id still leads to its house while the
    // filter hides it from the list.
    find: (id) => [...houses, ...shared].find((house) => house.id === id),
    showAll: () => setView(allHouses),
  })
  // The open detail may show the very house that is deleted, so the removal closes it through
  // page.close.
  const removal = useHouseRemoval(page.close)
  // An empty name is fine here: edited becomes an object, not null, and the form opens.
  const create = (name: string) => setEdited({ name })
  const createLabel = t('rentalHouses.new', 'Add Rental House')
  // Counts cover stored houses alone and ignore a chosen country or city. With 5 stored houses, 2
  // of them favorites, and 3 shared catalogues, the slate shows 5 and 2 whatever the filter says.
  const count = (part: HouseView['part']) => filterHouses(houses, { part }).length
  return (
    <>
      <SeoHead title={t('rentalHouses.title', 'Rental Houses')} />
      <ListPage
        tour="rental-houses"
        page={page}
        title={t('rentalHouses.title', 'Rental Houses')}
        subtitle={
          <p className="secondary">
            {t('rentalHouses.subtitle', 'Manage your preferred rental house contacts and pricing.')}
          </p>
        }
        columns={houseColumns}
        nameOf={({ name }) => name}
        search={
          isPhone
            ? t('rentalHouses.searchShort', 'Name, city')
            : t('rentalHouses.search', 'Search name, city, country, person')
        }
        overview={
          <Slate>
            <SlateCell caption={t('rentalHouses.all', 'All Houses')}>{houses.length}</SlateCell>
            <SlateCell caption={t('rentalHouses.favorites', 'Favorites')}>{count('favorites')}</SlateCell>
            <SlateCell caption={t('rentalHouses.own', 'My Houses')}>{count('own')}</SlateCell>
            <SlateCell caption={t('rentalHouses.countries', 'Countries')}>
              {new Set(houses.map(({ __country }) => __country).filter(Boolean)).size}
            </SlateCell>
          </Slate>
        }
        create={{ label: createLabel, onSelect: create }}
        actions={[
          {
            label: t('rentalHouses.import.action', 'Import'),
            icon: HardDriveDownload,
            isButton: true,
            onSelect: () => setIsImporting(true),
          },
        ]}
        order={<OrderMenu order={order} onChange={setOrder} />}
        facets={<HouseFacets houses={houses} shared={shared} view={view} onChange={setView} />}
        detail={(house) =>
          house.__shared ? (
            <SharedDetail catalogue={house.__shared} onClose={page.close} />
          ) : (
            <HouseDetail
              house={house}
              onEdit={() => setEdited(house)}
              onShare={() => setSharedId(house.id)}
              onDelete={() => removal.ask(house)}
              onClose={page.close}
            />
          )
        }
        empty={
          <NoHouses
            view={view}
            query={page.query.trim()}
            onShowAll={() => {
              // Either the filter or the query can empty the list, so both are reset; clearing
              // just one could leave it empty.
              setView(allHouses)
              page.searchFor('')
            }}
            create={{ label: createLabel, onClick: () => create(page.query.trim()) }}
          />
        }
      >
        {removal.dialog}
        {sharedHouse && (
          <DialogOnDemand onClose={() => setSharedId(null)}>
            <ShareGearDialog house={sharedHouse} onClose={() => setSharedId(null)} />
          </DialogOnDemand>
        )}
        {isImporting && (
          <DialogOnDemand onClose={() => setIsImporting(false)}>
            <ImportHousesDialog onClose={() => setIsImporting(false)} />
          </DialogOnDemand>
        )}
        {edited && (
          <DialogOnDemand onClose={() => setEdited(null)}>
            <HouseForm
              key={edited.id ?? 'new'}
              house={stored.find(({ id }) => id === edited.id) ?? edited}
              onNew={page.reveal}
              onClose={() => setEdited(null)}
            />
          </DialogOnDemand>
        )}
      </ListPage>
    </>
  )
}

/**
 * The query has to arrive trimmed, since a query of blanks would otherwise count as a search and
 * hide the two special hints.
 */
interface NoHousesProps {
  view: HouseView
  query: string
  onShowAll: () => void
  create: { label: string; onClick: () => void }
}

/** Says why the list is empty, and leads on. */
function NoHouses({ view: { part, country }, query, onShowAll, create }: NoHousesProps) {
  const { t } = useTranslation()
  // With no query and no country chosen, the missing stars explain the empty list, so the way on
  // is to show all houses.
  if (!query && !country && part === 'favorites') {
    return (
      <EmptyState
        illustration="list"
        title={t('rentalHouses.noFavorites', 'No favorites yet — star houses you use often')}
        action={{ label: t('rentalHouses.showAll', 'Show all houses'), onClick: onShowAll }}
      />
    )
  }
  // The query is empty in this branch, so create opens the form with an empty name.
  if (!query && !country && part === 'own') {
    return (
      <EmptyState
        illustration="list"
        title={t('rentalHouses.noneOwn', 'Create your first rental house')}
        action={create}
      />
    )
  }
  // Remaining cases land here, such as a query without a match or an empty shared part. The button
  // clears both the filter and the query.
  return (
    <EmptyState
      illustration="search"
      title={t('rentalHouses.noMatch', 'No rental houses match your filters')}
      action={{ label: t('rentalHouses.clear', 'Clear filters'), onClick: onShowAll }}
    />
  )
}
