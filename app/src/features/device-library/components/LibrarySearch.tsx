import { History, X } from 'lucide-react'
import { type FocusEvent, useContext, useId, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField } from '@/shared/components'
import { focusFirstRow } from '@/shared/utils/focusable'
import { useRecentSearches } from '../hooks/useRecentSearches'
import { LibraryQueryContext } from './libraryContext'
import './LibrarySearch.css'

interface LibrarySearchProps {
  /** The category that is searched. */
  category?: string
}

/** Searches while typing; empty, it offers what was searched for before. */
export function LibrarySearch({ category }: LibrarySearchProps) {
  const { t } = useTranslation()
  const { query, setQuery } = useContext(LibraryQueryContext)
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
    setQuery(search)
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
        onChange={setQuery}
        onKeyDown={(event) => {
          if (event.key === 'Enter') addSearch(query)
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
