import { useStore } from 'zustand'
import { focusFirstRow } from '@/shared/utils/focusable'
import { SearchField } from '../TextField'
import type { ListPageState } from './useListPage'

/** What stands in the search. Only the field follows each key; the page gets `query`, which comes a little later. */
export const useSearchText = ({ typed }: Pick<ListPageState<{ id: string }>, 'typed'>) =>
  useStore(typed, ({ text }) => text)

interface ListSearchFieldProps {
  page: Pick<ListPageState<{ id: string }>, 'typed' | 'searchFor'>
  label: string
}

/** Searches while somebody types; the arrow leads into the list. */
export function ListSearchField({ page, label }: ListSearchFieldProps) {
  return (
    <SearchField
      label={label}
      value={useSearchText(page)}
      onChange={page.searchFor}
      onKeyDown={(event) => {
        if (event.key !== 'ArrowDown') return
        event.preventDefault()
        focusFirstRow()
      }}
    />
  )
}
