import { groupBy } from '@common/groupBy'
import { Layers, Star, Users, Warehouse } from 'lucide-react'
import { type ComponentProps, memo } from 'react'
import { useTranslation } from '@/i18n'
import { Facets } from '@/shared/components/ListPage'
import { filterHouses, type HouseView, type ListedHouse } from './houseView'

interface HouseFacetsProps {
  houses: readonly ListedHouse[]
  /** Houses that stand for colleagues who show their gear. */
  shared: readonly ListedHouse[]
  view: HouseView
  onChange: (view: HouseView) => void
}

/** Which houses are shown. Another country begins with all of its cities; a second press takes a choice back. */
export const HouseFacets = memo(function HouseFacets({ houses, shared, view, onChange }: HouseFacetsProps) {
  const { t, locale } = useTranslation()
  const part = (id: HouseView['part'], label: string, icon: typeof Star) => ({
    id,
    label,
    count: filterHouses(id === 'shared' ? shared : houses, { part: id }).length,
    icon,
    isCurrent: view.part === id,
    onSelect: () => onChange({ part: id }),
  })
  const named = (entries: readonly ListedHouse[], nameOf: (house: ListedHouse) => string) =>
    [...groupBy(entries, nameOf)]
      .filter(([name]) => name)
      .sort(([a], [b]) => a.localeCompare(b, locale))
      .map(([name, { length }]) => ({ name, count: length }))
  const countries = named(filterHouses(houses, { part: view.part }), ({ __country }) => __country)
  const entries: ComponentProps<typeof Facets>['entries'] = [
    part('all', t('rentalHouses.all', 'All Houses'), Layers),
    part('favorites', t('rentalHouses.favorites', 'Favorites'), Star),
    part('own', t('rentalHouses.own', 'My Houses'), Warehouse),
    ...(shared.length ? [part('shared', t('rentalHouses.shared', 'Shared with me'), Users)] : []),
    ...(countries.length ? [t('rentalHouses.country', 'Country')] : []),
    ...countries.flatMap(({ name: country, count }) => {
      const isOpen = view.country === country
      const cities = isOpen
        ? named(filterHouses(houses, { part: view.part, country }), ({ city = '' }) => city.trim())
        : []
      return [
        {
          id: `country:${country}`,
          label: country,
          count,
          isCurrent: isOpen && !view.city,
          onSelect: () => onChange({ part: view.part, ...(!(isOpen && !view.city) && { country }) }),
        },
        ...cities.map(({ name: city, count: inCity }) => ({
          id: `city:${country}:${city}`,
          label: city,
          count: inCity,
          isSub: true,
          isCurrent: view.city === city,
          onSelect: () => onChange({ part: view.part, country, ...(view.city !== city && { city }) }),
        })),
      ]
    }),
  ]
  return <Facets label={t('rentalHouses.parts', 'Parts of the list')} entries={entries} />
})
