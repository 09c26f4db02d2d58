import { createContext, useContext } from 'react'
import { useStore } from 'zustand'
import { createStore, type StoreApi } from 'zustand/vanilla'
import type { GearHolder } from '@/core/projects/gearHolders'
import { useAppState, useAppStateShallow } from '@/core/state'
import type { CompatibilityIssue } from '@/data/devices'
import type { GearSection } from '@/data/projects'
import { getSetting, setSetting } from '@/shared/services/settings'
import type { Project } from '@/types'
import type { GearListActions } from './actions/useGearListActions'

const orderSetting = 'gearSearchKeepsOrder'

export type EditedField = 'quantity' | 'name' | 'details'
export type RowMenuKind = 'row' | 'status' | 'cameras' | 'provider'

/** What the gear list shows and where a person works in it; none of it is saved. */
export interface GearListView {
  /** The part of the permanent list that is shown. */
  section: GearSection
  viewMode: 'permanent' | 'temporary'
  query: string
  /** Whether what a search finds stays where it stands, instead of the best coming first. */
  keepsOrder: boolean
  /** Folded categories, cards and gear sets. */
  folded: ReadonlySet<string>
  selected: ReadonlySet<string>
  /** The row whose fields are open. `text` is what the person typed to open it. */
  editing: { itemId: string; field: EditedField; text?: string } | null
  /** The row that the next press of Delete removes. */
  armedId: string | null
  menu: { kind: RowMenuKind; itemIds: readonly string[]; anchor: HTMLElement } | null
  /** The rows that the item dialog edits. */
  dialogIds: readonly string[]
  /** The category at whose end the row for adding stands. */
  addingTo: string | null
  /** Counts how often somebody asked for that row: each time it takes the focus, also when it is open already. */
  addingAsked: number
  /** The gear set that a question asks about. */
  ungrouping: { categoryId: string; setId: string } | null
  /** Whom to ask for the gear that they lend, with the share from which that began; or the request that is looked at. */
  request: { ownerId: string; ownerName: string; shareId?: string } | { requestId: string } | null
  /** The category for which a label is being read. */
  scanningFor: string | null
  /** The category to which own gear is being added. */
  choosingFor: string | null
  /** The categories whose gear gets labels. */
  labelling: readonly string[] | null
  isReordering: boolean
  /** Null until the person opens or closes the panel beside the list. */
  isPanelOpen: boolean | null
  /** A row or category to which the list still has to scroll. */
  wantedItemId: string | null
  highlightedItemId: string | null
  /** Pairs of gear that don't fit together. */
  issues: readonly CompatibilityIssue[]
}

export type GearListStore = StoreApi<GearListView>

export const createGearListStore = (): GearListStore =>
  createStore<GearListView>(() => ({
    section: 'camera',
    viewMode: 'permanent',
    query: '',
    keepsOrder: getSetting(orderSetting, false),
    folded: new Set(),
    selected: new Set(),
    editing: null,
    armedId: null,
    menu: null,
    dialogIds: [],
    addingTo: null,
    addingAsked: 0,
    ungrouping: null,
    request: null,
    scanningFor: null,
    choosingFor: null,
    labelling: null,
    isReordering: false,
    isPanelOpen: null,
    wantedItemId: null,
    highlightedItemId: null,
    issues: [],
  }))

/** Chooses how searches show their rows, on this device. */
export function setKeepsOrder(view: GearListStore, keepsOrder: boolean): void {
  setSetting(orderSetting, keepsOrder)
  view.setState({ keepsOrder })
}

/** Opens the row for adding to a category, unfolds its group, and lets the next word go there. */
export const startAdding = (view: GearListStore, categoryId: string, groupId = categoryId) =>
  view.setState(({ addingAsked, folded }) => ({
    addingTo: categoryId,
    addingAsked: addingAsked + 1,
    folded: toggled(folded, groupId, false),
  }))

interface GearListValue {
  /** Whose gear it is. */
  holder: GearHolder
  view: GearListStore
  actions: GearListActions
}

/** The parts of the context stay the same objects, so that reading it renders nothing again. */
export const GearListContext = createContext<GearListValue | null>(null)

export function useGearList(): GearListValue {
  const context = useContext(GearListContext)
  if (!context) throw new Error('useGearList must be used within a gear list')
  return context
}

/** Reads a part of the project whose gear it is; the component renders again only when that part changes. */
export function useHolder<T>(selector: (project: Project | undefined) => T): T {
  const { holder } = useGearList()
  return useAppState((state) => selector(holder.readFrom(state)))
}

/** Like `useHolder`, for selectors that build a new list or object each time. */
export function useHolderShallow<T>(selector: (project: Project | undefined) => T): T {
  const { holder } = useGearList()
  return useAppStateShallow((state) => selector(holder.readFrom(state)))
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
