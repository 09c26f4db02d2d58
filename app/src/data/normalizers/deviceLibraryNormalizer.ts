import { isRecord, nowIso } from '@/shared/utils/plain'
import {
  hasId,
  list,
  mapList,
  mapRecords,
  nameOf,
  record,
  texts,
  trimmedText,
  withFields,
  withRowIds,
  withShapes,
} from '@/shared/utils/shape'
import { stableId } from '@/shared/utils/stableId'
import type { DeviceLibraryState, LibraryItem, StockOverride } from '@/types'

const unnamed = 'Unnamed device'

const buildItem = (name: string): LibraryItem => ({
  id: '',
  name: name || unnamed,
  details: '',
  category: '',
  dateAdded: nowIso(),
  attributes: [],
  brand: '',
  model: '',
  isStock: false,
  isCustom: true,
  aliases: [],
})

const itemFields = {
  brand: 'text',
  model: 'text',
  category: 'text',
  subcategory: 'text',
  details: 'text',
  notes: 'text',
  emoji: 'text',
  photoUrl: 'text',
  attributes: 'records',
  aliases: 'texts',
} as const

/** Lists sort and search by name: every device needs one. */
const readItem = (item: LibraryItem): LibraryItem =>
  withFields(withShapes(item, itemFields), {
    name: typeof item.name === 'string' ? item.name : nameOf(item.name) || unnamed,
  })

/** Older libraries list bare names; they become custom devices. */
export const normalizeDeviceLibraryItems = (value: unknown): LibraryItem[] =>
  withRowIds(
    mapList(list<LibraryItem>(value), (entry) =>
      isRecord(entry) ? readItem(entry) : buildItem(trimmedText(entry)),
    ),
    ({ name }) => stableId(`device/${name}`),
  )

export const normalizeDeviceLibrary = (value: unknown): DeviceLibraryState => {
  const library = record(value) as DeviceLibraryState
  return withFields(library, {
    items: normalizeDeviceLibraryItems(library.items),
    favoriteIds: texts(library.favoriteIds),
    // Each device has one override, so windows and devices of a user tell them apart by it.
    stockOverrides: mapRecords<StockOverride>(library.stockOverrides, (override) =>
      hasId(override) ? override : { ...override, id: override.stockDeviceId },
    ),
  })
}
