/*
 * Builds the entries by which the library is narrowed down and marks the one that fits the current
 * view. Fixed entries come first, then a title, then the categories that useFacets finds in the
 * devices. The component holds no view itself: a choice goes to onChange, and the new view comes
 * back as a prop. One entry leaves for another page instead.
 */
import { Layers, Package, Star, UserRound } from 'lucide-react'
import { type ComponentProps, memo } from 'react'
import { useNavigate } from 'react-router'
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
  const navigate = useNavigate()
  const facets = useFacets(devices)
  // Returns a handler, so it can be called while rendering. It starts from wholeLibrary and not
  // from view, so a choice replaces the one before: picking a category among the favorites does
  // not carry favoritesOnly over.
  const show = (next: Partial<DeviceView>) => () => onChange({ ...wholeLibrary, ...next })
  const title = t('library.categories', 'Categories')
  const entries: ComponentProps<typeof Facets>['entries'] = [
    {
      id: '*all',
      label: t('library.all', 'All devices'),
      count: counts.all,
      icon: Layers,
      isCurrent: !view.favoritesOnly && !view.ownOnly && !view.category,
      onSelect: show({}),
    },
    // Many look for their own gear here first. On phones the third pill is cut off already.
    {
      id: '*owned',
      label: t('navigation.pages.ownedGear', 'Owned Gear'),
      count: undefined,
      icon: Package,
      isCurrent: false,
      // Leads away from the library, so this entry is never current, shows no count and leaves the
      // view alone.
      onSelect: () => void navigate('/owned-gear'),
    },
    {
      id: '*favorites',
      label: t('library.favorites', 'Favorites'),
      count: counts.favorites,
      icon: Star,
      isCurrent: view.favoritesOnly,
      onSelect: show({ favoritesOnly: true }),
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
      // Only the category on view unfolds its subcategories. Once one of those is chosen, it is
      // marked instead of the category; choosing the category again drops the subcategory, as show
      // starts afresh.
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
