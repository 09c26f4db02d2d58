import { singleRecord } from '../recordKind'

/** What was typed into a gear list before, offered again when a row is added. */
export interface RememberedItem {
  name: string
  /** Name of the category in which it stood last. */
  category: string
  details: string
  deviceLibraryItemId: string
  lastUsed: string
}

interface ItemHistory {
  /** The latest first. */
  items?: RememberedItem[]
  /** Of older versions. */
  categories?: unknown[]
}

declare module '@/types/appState' {
  interface AppState {
    history: ItemHistory
  }
}

export const rememberedItems = singleRecord<ItemHistory>('history', {
  syncsAs: null,
  refersTo: { deviceLibraryItemId: 'deviceLibrary' },
  defaults: () => ({ items: [], categories: [] }),
})
