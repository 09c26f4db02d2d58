import { createContext, useContext } from 'react'
import { useStore } from 'zustand'
import { createStore, type StoreApi } from 'zustand/vanilla'
import type { GearSection } from './gearGroups'

export type GearField = 'quantity' | 'name' | 'details'

/** What the gear list shows and where a person works in it; none of it is saved. */
export interface GearListView {
  /** The part of the permanent list that is shown. */
  section: GearSection
  viewMode: 'permanent' | 'temporary'
  query: string
  /** Folded categories, cards and gear sets. */
  folded: ReadonlySet<string>
  selected: ReadonlySet<string>
  /** The row whose fields are open, and the field that gets the focus. */
  editing: { itemId: string; field: GearField; text?: string } | null
  /** The category at whose end the row for adding stands. */
  addingTo: string | null
  isReordering: boolean
  highlightedItemId: string | null
}

export type GearListStore = StoreApi<GearListView>

export const createGearListStore = (section: GearSection = 'camera'): GearListStore =>
  createStore<GearListView>(() => ({
    section,
    viewMode: 'permanent',
    query: '',
    folded: new Set(),
    selected: new Set(),
    editing: null,
    addingTo: null,
    isReordering: false,
    highlightedItemId: null,
  }))

/** The store itself never changes, so that reading it renders nothing again. */
export const GearListContext = createContext<{ projectId: string; view: GearListStore } | null>(null)

export function useGearList() {
  const context = useContext(GearListContext)
  if (!context) throw new Error('useGearList must be used within a gear list')
  return context
}

/** Renders the component again only when the selected part changes. */
export const useGearListView = <T>(selector: (view: GearListView) => T): T =>
  useStore(useGearList().view, selector)

export function toggled(set: ReadonlySet<string>, id: string, isIn = !set.has(id)): ReadonlySet<string> {
  if (isIn === set.has(id)) return set
  const next = new Set(set)
  if (isIn) next.add(id)
  else next.delete(id)
  return next
}
