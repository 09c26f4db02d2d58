import { createContext, useContext } from 'react'
import type { ListColumn } from './listTypes'

/** What is held down while a row is pressed. */
export interface PressKeys {
  shiftKey: boolean
  ctrlKey: boolean
  metaKey: boolean
}

/** What the rows of a list need beyond their entry. */
export interface ListContextValue {
  /** What is searched for, to mark it in the names. */
  query: string
  press: (id: string, event: PressKeys) => void
  select: (id: string, event: { shiftKey: boolean }) => void
  // biome-ignore lint/suspicious/noExplicitAny: each list has entries of its own kind
  columns: readonly ListColumn<any>[]
}

export const ListContext = createContext<ListContextValue | null>(null)

/** Beside an open entry there is no room for the parts of the list: they fold into one button. */
export const FoldedParts = createContext(false)

export function useListContext(): ListContextValue {
  const list = useContext(ListContext)
  if (!list) throw new Error('A row stands inside its list')
  return list
}
