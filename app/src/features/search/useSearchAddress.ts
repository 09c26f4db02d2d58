import { useCallback, useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { SearchView } from './searchView'

/** While somebody types, the address follows only now and then: each change of it draws the frame anew. */
const followsAfter = 250

/** What is searched, and where, stands in the address: the browser's way back finds it again. */
export function useSearchAddress() {
  const { search } = useLocation()
  const navigate = useNavigate()
  const named = new URLSearchParams(search)
  const read = (name: string) => named.get(name) ?? ''
  const inAddress = read('q')
  const [field, setField] = useState({ text: inAddress, seen: inAddress, written: inAddress })
  // Another address, as after Back, counts before what was typed; the page's own follows it.
  if (field.seen !== inAddress) {
    const text = inAddress === field.written ? field.text : inAddress
    setField({ ...field, seen: inAddress, text })
  }
  const query = field.text

  const change = useCallback(
    async (values: Readonly<Record<string, string>>) => {
      const next = new URLSearchParams(window.location.search)
      for (const [name, value] of Object.entries(values)) {
        if (value) next.set(name, value)
        else next.delete(name)
      }
      await navigate({ search: String(next) }, { replace: true, preventScrollReset: true })
    },
    [navigate],
  )
  const write = useCallback(
    (text: string) => {
      setField((current) => ({ ...current, written: text }))
      return change({ q: text, exact: '' })
    },
    [change],
  )
  const narrow = useCallback(
    (view: Partial<SearchView>) => void change(view as Readonly<Record<string, string>>),
    [change],
  )
  useEffect(() => {
    if (query === inAddress) return undefined
    const timer = setTimeout(() => void write(query), followsAfter)
    return () => clearTimeout(timer)
  }, [query, inAddress, write])

  return {
    query,
    /** Typing errors are searched for as they are. */
    isLiteral: read('exact') === '1' && query === inAddress,
    view: { kind: read('kind'), place: read('place'), category: read('category'), since: read('since') },
    type: useCallback((text: string) => setField((current) => ({ ...current, text })), []),
    /** Puts into the address what was typed last, before somebody leaves. */
    settle: async () => {
      if (query !== inAddress) await write(query)
    },
    /** At once, such as a search that was chosen from the last ones. */
    searchFor: (text: string) => {
      // The field may be ahead of the address, which then says the same as before.
      setField((current) => ({ ...current, text }))
      void write(text)
    },
    searchLiterally: () => void change({ q: query, exact: '1' }),
    narrow,
  }
}

export type SearchAddress = ReturnType<typeof useSearchAddress>
