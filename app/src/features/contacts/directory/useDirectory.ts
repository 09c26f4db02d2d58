import { type MouseEvent, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useContact, useContacts } from '@/core/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import type { GroupedListHandle } from '@/shared/components/GroupedList'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import { inSlices } from '@/shared/utils/inSlices'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { ContactListContextValue } from './directoryContext'
import {
  type ContactGroup,
  type ContactOrder,
  type DirectoryView,
  filterContacts,
  groupContacts,
  searchContacts,
  wholeDirectory,
} from './findContacts'

const focusOf = (id: string) => `contact:${id}`

/** The open contact stands in the address, as links of other pages name it. */
export function useOpenContact() {
  const [search, setSearch] = useSearchParams()
  const id = /^contact:(.+)$/.exec(search.get('focus') ?? '')?.[1]
  const open = useCallback(
    (next: string | null) =>
      setSearch(
        (before) => {
          const params = new URLSearchParams(before)
          if (next) params.set('focus', focusOf(next))
          else params.delete('focus')
          return params
        },
        // One press on Back leads from any contact to the list.
        { replace: id !== undefined && next !== null, preventScrollReset: true },
      ),
    [setSearch, id],
  )
  return { id, open }
}

/** Everything that the directory shows: the list with its filters, the selection and the open contact. */
export function useDirectory(query: string) {
  const { t, locale } = useTranslation()
  const contacts = useContacts()
  const { id: openId, open: openContact } = useOpenContact()
  const contact = useContact(openId)
  const [view, setView] = useState<DirectoryView>(wholeDirectory)
  const [order, setOrder] = usePersistedState<ContactOrder>('contactOrder', 'department')
  const selection = useRangeSelection()
  const [isSelecting, setIsSelecting] = useState(false)
  const settledView = useDeferredValue(view)

  // The first keystroke finds its texts prepared: a word that nobody has also asks how names sound.
  useEffect(() => {
    const preparing = new AbortController()
    const prepare = (slice: readonly Contact[]) => void searchContacts(slice, 'zqx', t)
    const cancel = whenIdle(() => {
      inSlices(contacts, 50, prepare, preparing.signal).catch(() => {}) // other contacts are prepared instead
    })
    return () => {
      cancel()
      preparing.abort()
    }
  }, [contacts, t])

  const shown = useMemo(() => filterContacts(contacts, settledView), [contacts, settledView])
  const groups = useMemo((): ContactGroup[] => {
    if (query.trim()) return [{ id: 'found', contacts: searchContacts(shown, query, t) }]
    return groupContacts(shown, order, { t, locale })
  }, [shown, query, order, t, locale])
  const visible = useMemo(() => groups.flatMap((group) => group.contacts), [groups])
  const { setVisibleOrder, toggleSelection } = selection
  useEffect(() => setVisibleOrder(visible.map(({ id }) => id)), [visible, setVisibleOrder])

  const rowList = useRef<GroupedListHandle>(null)
  /** Somebody who opens a contact by key goes on in its panel. */
  const [isByKey, setIsByKey] = useState(false)
  const open = useCallback(
    (id: string, { byKey = false } = {}) => {
      setIsByKey(byKey)
      openContact(id)
    },
    [openContact],
  )
  const close = useCallback(() => {
    openContact(null)
    if (openId) rowList.current?.focusRow(openId)
  }, [openContact, openId])

  const press = (pressed: Contact, event: MouseEvent) => {
    if (event.shiftKey || event.ctrlKey || event.metaKey || isSelecting) toggleSelection(pressed.id, event)
    else open(pressed.id)
  }
  // Rows call the newest handlers without being drawn again for them.
  const latest = useRef({ press })
  useEffect(() => {
    latest.current = { press }
  })
  const list = useMemo(
    (): ContactListContextValue => ({
      query,
      press: (pressed, event) => latest.current.press(pressed, event),
      select: toggleSelection,
    }),
    [query, toggleSelection],
  )
  return {
    contacts,
    groups,
    visible,
    view,
    setView,
    order,
    setOrder,
    selection,
    isSelecting,
    setIsSelecting,
    list,
    rowList,
    openId,
    contact,
    isByKey,
    open,
    close,
  }
}
