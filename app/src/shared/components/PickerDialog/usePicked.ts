import { useDeferredValue, useState } from 'react'

/** What was chosen in a picker, in the order in which it was, and what it is asked for. */
export function usePicked<Entry extends { id: string }, Filter extends string>() {
  const [query, setQuery] = useState('')
  const [filter, setFilter] = useState<Filter | 'all' | 'chosen'>('all')
  const [chosen, setChosen] = useState<ReadonlyMap<string, { entry: Entry; quantity: number }>>(new Map())
  const setQuantity = (entry: Entry, quantity: number) =>
    setChosen((before) => {
      const next = new Map(before)
      if (quantity > 0) next.set(entry.id, { entry, quantity })
      else next.delete(entry.id)
      return next
    })
  return {
    query,
    settledQuery: useDeferredValue(query).trim(),
    /** Searches everything again when only the chosen were shown. */
    setQuery: (text: string) => {
      setQuery(text)
      if (filter === 'chosen') setFilter('all')
    },
    filter,
    setFilter,
    chosen,
    setQuantity,
    toggle: (entry: Entry) => setQuantity(entry, chosen.has(entry.id) ? 0 : 1),
  }
}

export type Picked<Entry extends { id: string }, Filter extends string> = ReturnType<
  typeof usePicked<Entry, Filter>
>
