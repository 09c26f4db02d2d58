import { Layers, Star, UserRound } from 'lucide-react'
import { type ComponentProps, memo } from 'react'
import { useTranslation } from '@/i18n'
import { Facets } from '@/shared/components/ListPage'
import type { LibraryItem } from '@/types'
import { useFacets } from '../hooks/useFacets'
import { type DeviceView, wholeLibrary } from '../logic/filterDevices'

interface CategoryFacetsProps {
  devices: readonly LibraryItem[]
  view: DeviceView
  onChange: (view: DeviceView) => void
  counts: { all: number; favorites: number; own: number }
}

/** What part of the library is shown; on phones a row of pills. */
export const CategoryFacets = memo(function CategoryFacets({
  devices,
  view,
  onChange,
  counts,
}: CategoryFacetsProps) {
  const { t } = useTranslation()
  const facets = useFacets(devices)
  const show = (next: Partial<DeviceView>) => () => onChange({ ...wholeLibrary, ...next })
  const title = t('library.categories', 'Categories')
  const entries: ComponentProps<typeof Facets>['entries'] = [
    {
      id: '*favorites',
      label: t('library.favorites', 'Favorites'),
      count: counts.favorites,
      icon: Star,
      isCurrent: view.favoritesOnly,
      onSelect: show({ favoritesOnly: true }),
    },
    {
      id: '*all',
      label: t('library.all', 'All devices'),
      count: counts.all,
      icon: Layers,
      isCurrent: !view.favoritesOnly && !view.ownOnly && !view.category,
      onSelect: show({}),
    },
    ...(counts.own > 0
      ? [
          {
            id: '*own',
            label: t('library.own', 'Custom devices'),
            count: counts.own,
            icon: UserRound,
            isCurrent: view.ownOnly,
            onSelect: show({ ownOnly: true }),
          },
        ]
      : []),
    title,
    ...facets.flatMap(({ category, label, count, subcategories }) => {
      const isOpen = view.category === category
      return [
        {
          id: category,
          label,
          count,
          isCurrent: isOpen && !view.subcategory,
          onSelect: show({ category }),
        },
        ...(isOpen
          ? subcategories.map((sub) => ({
              id: `${category}.${sub.subcategory}`,
              label: sub.label,
              count: sub.count,
              isCurrent: view.subcategory === sub.subcategory,
              isSub: true,
              onSelect: show({ category, subcategory: sub.subcategory }),
            }))
          : []),
      ]
    }),
  ]
  return <Facets label={title} entries={entries} />
})
