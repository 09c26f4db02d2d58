import { createContext, type MouseEvent, useContext } from 'react'
import type { CatalogDevice, LibraryItem } from '@/types'

/** What somebody types into the search: the field follows the fingers, the page as soon as it can. */
export const LibraryQueryContext = createContext({ query: '', setQuery: (_query: string) => {} })

/** What the rows of the library need beyond their device. */
export interface LibraryList {
  /** What is searched for, to mark it in the names. */
  query: string
  unitsOwned: (id: string) => number
  isFavorite: (id: string) => boolean
  toggleFavorite: (id: string) => void
  /** The catalogue's row, which knows of sockets and plates. */
  rowOf: (id: string) => CatalogDevice | undefined
  press: (device: LibraryItem, event: MouseEvent) => void
  select: (id: string, event: { shiftKey: boolean }) => void
}

export const LibraryListContext = createContext<LibraryList | null>(null)

export function useLibraryList(): LibraryList {
  const list = useContext(LibraryListContext)
  if (!list) throw new Error('Rows of the device library stand inside its list')
  return list
}
