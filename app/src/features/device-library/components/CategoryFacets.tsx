import { Layers, Star, UserRound } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { Facet } from '../hooks/useFacets'
import { type DeviceView, wholeLibrary } from '../logic/filterDevices'
import './CategoryFacets.css'

interface CategoryFacetsProps {
  facets: readonly Facet[]
  view: DeviceView
  onChange: (view: DeviceView) => void
  counts: { all: number; favorites: number; own: number }
}

/** What part of the library is shown; on phones a row of pills. */
export const CategoryFacets = memo(function CategoryFacets({
  facets,
  view,
  onChange,
  counts,
}: CategoryFacetsProps) {
  const { t, locale } = useTranslation()
  const isWhole = !view.favoritesOnly && !view.ownOnly && !view.category
  const entry = (
    key: string,
    label: string,
    count: number,
    isCurrent: boolean,
    next: Partial<DeviceView>,
    extra: { icon?: typeof Star; className?: string } = {},
  ) => (
    <li key={key}>
      <button
        type="button"
        className={extra.className}
        aria-current={isCurrent || undefined}
        onClick={() => onChange({ ...wholeLibrary, ...next })}
      >
        {extra.icon && <extra.icon />}
        <span className="grow">{label}</span>
        <small>{numberFormat(locale).format(count)}</small>
      </button>
    </li>
  )
  return (
    <nav className="facets" aria-label={t('library.categories', 'Categories')}>
      <ul>
        {entry(
          '*favorites',
          t('library.favorites', 'Favorites'),
          counts.favorites,
          view.favoritesOnly,
          { favoritesOnly: true },
          { icon: Star },
        )}
        {entry('*all', t('library.all', 'All devices'), counts.all, isWhole, {}, { icon: Layers })}
        {counts.own > 0 &&
          entry(
            '*own',
            t('library.own', 'Custom devices'),
            counts.own,
            view.ownOnly,
            { ownOnly: true },
            { icon: UserRound },
          )}
        <li className="caps desk">{t('library.categories', 'Categories')}</li>
        {facets.flatMap(({ category, label, count, subcategories }) => {
          const isOpen = view.category === category
          return [
            entry(category, label, count, isOpen && !view.subcategory, { category }),
            ...(isOpen
              ? subcategories.map((sub) =>
                  entry(
                    `${category}.${sub.subcategory}`,
                    sub.label,
                    sub.count,
                    view.subcategory === sub.subcategory,
                    { category, subcategory: sub.subcategory },
                    { className: 'sub' },
                  ),
                )
              : []),
          ]
        })}
      </ul>
    </nav>
  )
})
