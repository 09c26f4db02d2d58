import { ArrowUpDown, History, Pin, PinOff, Search, X } from 'lucide-react'
import { type MouseEvent, useRef } from 'react'
import { setPreferences, usePreference } from '@/core/state'
import { useTranslation } from '@/i18n'
import { type Suggestion, TypeaheadInput } from '@/shared/components'
import { useShortcutText } from '@/shared/hooks/ui/useShortcutText'
import { focusFirstRow } from '@/shared/utils/focusable'
import { setKeepsOrder, useGearList, useGearListView } from '../gearListView'
import { useProviderLook } from '../providers/providerLook'
import { type PinnedSearch, useCategorySearchHistory } from './useCategorySearchHistory'
import { prepareGearSearch } from './useGearMatches'
import './CategorySearchToolbar.css'

const preference = 'pinnedGearSearches'
const noPins: PinnedSearch[] = []

/** Searches the gear list while somebody types. An empty field offers pinned and recent searches. */
export function CategorySearchToolbar({ autoFocus }: { autoFocus?: boolean }) {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  const { nameOf } = useProviderLook()
  const query = useGearListView((state) => state.query)
  const keepsOrder = useGearListView((state) => state.keepsOrder)
  const keepOrderText = t('gearList.search.keepOrder', 'Keep the order of the list')
  const field = useRef<HTMLInputElement>(null)
  const keys = useShortcutText('find')
  const searches = useCategorySearchHistory({
    projectId: holder.id,
    pinnedSearches: usePreference(preference, noPins),
    onUpdatePinnedSearches: (pinned) => setPreferences({ [preference]: pinned }),
  })
  const setQuery = (text: string) => view.setState({ query: text })
  const isPinned = searches.isPinned(query)
  const pinned = searches.pinnedSearches.find((search) => search.query === query.trim())
  const offers: Suggestion[] = query
    ? []
    : [
        ...searches.pinnedSearches.map(({ id, query, label }) => ({ id, name: query, label, icon: <Pin /> })),
        ...searches.history
          .filter((entry) => !searches.isPinned(entry.query))
          .map((entry) => ({ id: entry.query, name: entry.query, icon: <History /> })),
      ]
  // A press would take the focus and close the panel before it counts.
  const keepFocus = (event: MouseEvent) => event.preventDefault()

  return (
    <search className="ui-field search gear-search">
      <Search />
      <TypeaheadInput
        ref={field}
        bare
        type="search"
        autoFocus={autoFocus}
        enterKeyHint="search"
        aria-label={t('gearList.search.label', 'Search gear list')}
        placeholder={t('gearList.search.label', 'Search gear list')}
        value={query}
        onChange={setQuery}
        suggestions={offers}
        onSelect={({ name }) => {
          setQuery(name)
          searches.addToHistory(name)
        }}
        onFocus={() => prepareGearSearch(holder, t, nameOf)}
        onSubmit={searches.addToHistory}
        onBlur={() => searches.addToHistory(query)}
        onKeyDown={(event) => {
          if (!query || (event.key !== 'Escape' && event.key !== 'ArrowDown')) return
          event.preventDefault()
          event.stopPropagation()
          if (event.key === 'Escape') setQuery('')
          else focusFirstRow()
        }}
        footer={
          searches.history.length > 0 && (
            <button
              type="button"
              className="ui-button link sm"
              onMouseDown={keepFocus}
              onClick={searches.clearHistory}
            >
              {t('gearList.search.clearHistory', 'Clear recent searches')}
            </button>
          )
        }
      />
      {query ? (
        <>
          <button
            type="button"
            className="ui-field-button"
            aria-pressed={keepsOrder}
            aria-label={keepOrderText}
            title={keepOrderText}
            onMouseDown={keepFocus}
            onClick={() => setKeepsOrder(view, !keepsOrder)}
          >
            <ArrowUpDown />
          </button>
          <button
            type="button"
            className="ui-field-button"
            aria-label={
              isPinned
                ? t('gearList.search.unpin', 'Unpin this search')
                : t('gearList.search.pin', 'Pin this search')
            }
            onMouseDown={keepFocus}
            onClick={() => (pinned ? searches.unpinSearch(pinned.id) : searches.pinSearch(query))}
          >
            {isPinned ? <PinOff /> : <Pin />}
          </button>
          <button
            type="button"
            className="ui-field-button"
            aria-label={t('ui.search.clear', 'Clear search')}
            onMouseDown={keepFocus}
            onClick={() => {
              setQuery('')
              field.current?.focus()
            }}
          >
            <X />
          </button>
        </>
      ) : (
        <kbd className="desk">{keys}</kbd>
      )}
    </search>
  )
}
