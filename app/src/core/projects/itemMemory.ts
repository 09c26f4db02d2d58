import { nowIso } from '@/shared/utils/plain'
import type { Category, GearItem, OpenRecord } from '@/types'
import { useAppState, writeAppState } from '../state'

/** What was typed into a gear list before, offered again when a row is added. */
export interface RememberedItem extends OpenRecord {
  name: string
  /** Name of the category in which it stood last. */
  category: string
  details: string
  deviceLibraryItemId: string
  lastUsed: string
}

const longestMemory = 1000
const keyOf = (name: unknown) => (typeof name === 'string' ? name.trim().toLowerCase() : '')

/** Keeps an item under its name, the latest first. */
export function rememberItem(item: GearItem, category?: Pick<Category, 'name'>): void {
  const key = keyOf(item.name)
  if (!key) return
  writeAppState((state) => {
    const items = (state.history?.items ?? []) as RememberedItem[]
    const known = items.find(({ name }) => keyOf(name) === key)
    const kept = {
      name: item.name.trim(),
      category: category?.name ?? known?.category ?? '',
      details: item.details ?? '',
      deviceLibraryItemId: item.deviceLibraryItemId || item.device_library_item_id || '',
    }
    const isSame = known && Object.entries(kept).every(([field, value]) => known[field] === value)
    if (isSame && known === items[0]) return state
    const others = items.filter((other) => other !== known).slice(0, longestMemory - 1)
    return {
      ...state,
      history: { ...state.history, items: [{ ...known, ...kept, lastUsed: nowIso() }, ...others] },
    }
  }, [])
}

const nothing: readonly RememberedItem[] = []

export const useRememberedItems = (): readonly RememberedItem[] =>
  useAppState((state) => (state.history?.items as RememberedItem[] | undefined) ?? nothing)
