import { mapRecords, nameKey, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import { singleRecord } from '../recordKind'

/** What was typed into a gear list before, offered again when a row is added. */
export interface RememberedItem {
  /** The name as `nameKey` has it: two windows remember the same thing once. */
  id: string
  name: string
  /** Name of the category in which it stood last. */
  category: string
  details: string
  deviceLibraryItemId: string
  lastUsed: string
}

interface ItemHistory {
  /** What was typed, the latest first. */
  items?: RememberedItem[]
  /** Older versions remembered categories, too. */
  categories?: unknown[]
}

declare module '@/types/appState' {
  interface AppState {
    history: ItemHistory
  }
}

const fields = {
  name: 'text',
  category: 'text',
  details: 'text',
  deviceLibraryItemId: 'text',
  lastUsed: 'text',
} as const

function readItems(stored: unknown): RememberedItem[] {
  const items = mapRecords<RememberedItem>(stored, (item) => withShapes(item, fields))
  const named = items.every(({ name }) => nameKey(name)) ? items : items.filter(({ name }) => nameKey(name))
  return withRowIds(named, ({ name }) => nameKey(name))
}

/** What was typed into gear lists before, offered again when a row is added. */
export const rememberedItems = singleRecord<ItemHistory>('history', {
  syncsAs: null,
  isAutomatic: true,
  refersTo: { deviceLibraryItemId: 'deviceLibrary' },
  defaults: () => ({ items: [], categories: [] }),
  read: (stored) => (stored.items ? withFields(stored, { items: readItems(stored.items) }) : stored),
})
