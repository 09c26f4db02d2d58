import { startTransition, useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { createStore } from 'zustand/vanilla'
import { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import type { ListSearch } from '@/shared/utils/searchUtils'
import type { GroupedListHandle } from '../GroupedList'
import type { PressKeys } from './listContext'
import type { ListGroup } from './listTypes'
import { useOpenEntry } from './useOpenEntry'
import { usePreparedSearch } from './usePreparedSearch'

interface ListPageOptions<Entry> {
  /** What the page's own filters leave; from `useRecords`, `useLoaded` or anywhere else. */
  entries: readonly Entry[]
  /** Where the open entry stands: "house" is "?focus=house:ID", "/device-library" is "/device-library/ID". */
  address: string
  /** `searchTexts` makes one. Keep this function and `groups` the same, outside the component or with `useCallback`. */
  search: ListSearch<Entry>
  /** Puts the list in order, and divides it into parts. */
  groups?: (entries: readonly Entry[]) => readonly ListGroup<Entry>[]
  /** Puts the entries that a search found in parts, the best first; without this they are one part. */
  groupsFound?: (entries: readonly Entry[]) => readonly ListGroup<Entry>[]
  /** Finds an entry that the address names and `entries` doesn't hold, such as one that the filters hide. */
  find?: (id: string) => Entry | undefined
  /** Takes the page's filters back, so that a new entry shows. */
  showAll?: () => void
  /** Leaves entries that a search hides out of the selection, where what is done with several can't be taken back. */
  selectsOnlyShown?: boolean
}

const asOnePart = <Entry>(entries: readonly Entry[]): readonly ListGroup<Entry>[] => [{ id: 'all', entries }]

/** What a list page does apart from its looks: search, selection, the open entry in the address, and the focus. */
export function useListPage<Entry extends { id: string }>({
  entries,
  address,
  search,
  groups: groupsOf = asOnePart,
  groupsFound = asOnePart,
  find = (id) => entries.find((entry) => entry.id === id),
  showAll,
  selectsOnlyShown = false,
}: ListPageOptions<Entry>) {
  // The field shows each letter at once; the list follows as soon as it can.
  const [typed] = useState(() => createStore<{ text: string }>(() => ({ text: '' })))
  const [query, setQuery] = useState('')
  const searchFor = useCallback(
    (text: string) => {
      typed.setState({ text })
      startTransition(() => setQuery(text))
    },
    [typed],
  )
  usePreparedSearch(search, entries)
  const groups = useMemo(() => {
    return query.trim() ? groupsFound(search(entries, query)) : groupsOf(entries)
  }, [entries, query, search, groupsOf, groupsFound])
  // Many times as fast as "flatMap" over thousands of entries.
  const shown = useMemo(() => ([] as Entry[]).concat(...groups.map((group) => group.entries)), [groups])

  const {
    selectedIdSet: selectedIds,
    selectAll: selectThese,
    clearSelection,
    toggleSelection,
    setVisibleOrder,
  } = useRangeSelection()
  const selectable = selectsOnlyShown ? shown : entries
  const [wantsSelecting, setWantsSelecting] = useState(false)
  useEffect(() => setVisibleOrder(shown), [shown, setVisibleOrder])
  const setSelecting = useCallback(
    (isSelecting: boolean) => {
      setWantsSelecting(isSelecting)
      if (!isSelecting) clearSelection()
    },
    [clearSelection],
  )

  const selectAll = useCallback(() => selectThese(shown.map(({ id }) => id)), [selectThese, shown])

  const { id: openId, show } = useOpenEntry(address)
  const rows = useRef<GroupedListHandle>(null)
  /** Somebody who opens an entry by key goes on in its panel. */
  const [isByKey, setIsByKey] = useState(false)
  const open = useCallback(
    /** `atOnce` for an entry that is typed into next: no key may come before its fields. */
    (id: string, { byKey = false, atOnce = false } = {}) => {
      setIsByKey(byKey)
      show(id, { atOnce })
    },
    [show],
  )
  const close = useCallback(() => {
    show(null)
    if (openId) rows.current?.focusRow(openId)
  }, [show, openId])

  // An entry that was just made is shown in the list too, wherever it stands.
  const [revealed, setRevealed] = useState<{ id: string; isSought?: boolean } | null>(null)
  const lookForRevealed = useEffectEvent(() => {
    if (!revealed || !find(revealed.id)) return
    if (shown.some(({ id }) => id === revealed.id)) {
      rows.current?.focusRow(revealed.id)
      setRevealed(null)
    } else if (!revealed.isSought) {
      // This is done once: the list follows later, and somebody may have filtered it anew by then.
      setRevealed({ ...revealed, isSought: true })
      searchFor('')
      showAll?.()
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another list is the reason to look
  useEffect(() => lookForRevealed(), [revealed, entries, shown])

  const press = (id: string, event: PressKeys) => {
    if (event.shiftKey || event.ctrlKey || event.metaKey || wantsSelecting) toggleSelection(id, event)
    else open(id)
  }
  // Rows call the newest handlers without being drawn again for them.
  const latest = useRef({ press })
  useEffect(() => {
    latest.current = { press }
  })
  const list = useMemo(
    () => ({
      query,
      press: (id: string, event: PressKeys) => latest.current.press(id, event),
      select: toggleSelection,
    }),
    [query, toggleSelection],
  )

  return {
    typed,
    query,
    searchFor,
    groups,
    /** All that the list shows, in its order. */
    shown,
    selectedIds,
    selected: useMemo(
      () => (selectedIds.size ? selectable.filter(({ id }) => selectedIds.has(id)) : []),
      [selectable, selectedIds],
    ),
    /** Each press on a row selects it, as somebody asked for. */
    isSelecting: wantsSelecting,
    setSelecting,
    /** All that the search and the filters leave. */
    selectAll,
    openId,
    /** The open one; undefined also when the address names none that there is. */
    entry: openId === undefined ? undefined : find(openId),
    isByKey,
    open,
    close,
    /** Opens a new entry, and brings the list to it. */
    reveal: (id: string) => {
      open(id)
      setRevealed({ id })
    },
    rows,
    list,
  }
}

export type ListPageState<Entry extends { id: string }> = ReturnType<typeof useListPage<Entry>>
