import { Star } from 'lucide-react'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './FavoriteStar.css'

interface FavoriteStarProps {
  /** The chosen device; without one the star is faint and does nothing. */
  value: string
  isFavorite: (idOrName: string) => boolean
  onToggle: (id: string) => void
  t: Translate
  /** The id under which a device counts as favourite, where that is not its name. */
  resolveId?: (value: string) => string | null
  readOnly?: boolean
  /** -1 in the rows of a list, whose keys move from row to row. */
  tabIndex?: number
}

/** Marks a device as one of the user's favourites, which every list offers first. */
export function FavoriteStar({
  value,
  isFavorite,
  onToggle,
  t,
  resolveId,
  readOnly,
  tabIndex,
}: FavoriteStarProps) {
  if (!value || readOnly) {
    return (
      <span className="ui-star is-faint" aria-hidden="true">
        <Star />
      </span>
    )
  }
  const id = resolveId?.(value) || value
  // Older favourites are kept by name: they have to go as well, or the star would stay.
  const marked = [...new Set([id, value])].filter(isFavorite)
  const title = marked.length ? t('library.unfavorite', 'Unstar') : t('library.favorite', 'Star')
  return (
    <button
      type="button"
      tabIndex={tabIndex}
      className={classNames('ui-field-button ui-star', marked.length > 0 && 'is-on')}
      title={title}
      aria-label={`${title}: ${value}`}
      onClick={() => {
        for (const favorite of marked.length ? marked : [id]) onToggle(favorite)
      }}
    >
      <Star />
    </button>
  )
}
