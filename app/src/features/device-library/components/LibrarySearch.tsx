import { History, X } from 'lucide-react'
import { type FocusEvent, useId, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField } from '@/shared/components'
import { type ListPageState, useSearchText } from '@/shared/components/ListPage'
import { focusFirstRow } from '@/shared/utils/focusable'
import { isComposing } from '@/shared/utils/isComposing'
import type { LibraryItem } from '@/types'
import { useRecentSearches } from '../hooks/useRecentSearches'
import './LibrarySearch.css'

interface LibrarySearchProps {
  page: Pick<ListPageState<LibraryItem>, 'typed' | 'searchFor'>
  /** The category that is searched. */
  category?: string
}

/** Searches while typing; empty, it offers what was searched for before. */
export function LibrarySearch({ page, category }: LibrarySearchProps) {
  const { t } = useTranslation()
  const query = useSearchText(page)
  const { recentSearches, addSearch, removeSearch, clearRecent } = useRecentSearches()
  const [hasFocus, setHasFocus] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  const listId = useId()
  const isOpen = hasFocus && !query && recentSearches.length > 0
  const label = category
    ? t('library.searchCategory', 'Search {category}', { category })
    : t('library.search', 'Search devices')

  const handleBlur = (event: FocusEvent<HTMLElement>) => {
    if (event.currentTarget.contains(event.relatedTarget)) return
    setHasFocus(false)
    addSearch(query)
  }
  const choose = (search: string) => {
    page.searchFor(search)
    field.current?.focus()
  }
  return (
    <search
      className="library-search"
      onFocus={() => setHasFocus(true)}
      onBlur={handleBlur}
      onKeyDown={(event) => {
        if (event.key === 'Escape') setHasFocus(false)
      }}
    >
      <SearchField
        ref={field}
        label={label}
        placeholder={`${label}, brand:arri`}
        value={query}
        onChange={page.searchFor}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && !isComposing(event)) addSearch(query)
          else if (event.key === 'ArrowDown' && query) {
            event.preventDefault()
            focusFirstRow()
          } else setHasFocus(true)
        }}
      />
      {isOpen && (
        <div id={listId} className="ui-menu recents">
          <p className="caps">
            {t('library.recentSearches', 'Recent searches')}
            <button type="button" className="ui-button link sm" onClick={clearRecent}>
              {t('library.clearRecent', 'Clear')}
            </button>
          </p>
          <ul>
            {recentSearches.map((search) => (
              <li key={search} className="line">
                <button type="button" className="opt grow" onClick={() => choose(search)}>
                  <History />
                  <span className="clip">{search}</span>
                </button>
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('library.removeRecent', 'Forget “{search}”', { search })}
                  onClick={() => {
                    removeSearch(search)
                    field.current?.focus()
                  }}
                />
              </li>
            ))}
          </ul>
        </div>
      )}
    </search>
  )
}
