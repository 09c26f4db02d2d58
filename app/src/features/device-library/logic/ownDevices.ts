import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { LibraryItem } from '@/types'

/** An own device to begin with. */
export const newDevice = (category = '', subcategory = ''): LibraryItem => ({
  id: generateId(),
  name: '',
  brand: '',
  model: '',
  category,
  subcategory: subcategory || undefined,
  details: '',
  dateAdded: nowIso(),
  isStock: false,
  isCustom: true,
  attributes: [],
})

/** An own device with all that is known of another. A copy of a stock device stays laid over that device. */
export function copyOfDevice(device: LibraryItem, name: string): LibraryItem {
  const { _doNotSync, _hasOverride, _overrideUpdatedAt, isStock, ...rest } = device
  return {
    ...rest,
    id: generateId(),
    name,
    model: device.model ?? '',
    details: device.details ?? '',
    dateAdded: nowIso(),
    isStock: false,
    isCustom: true,
    source: undefined,
    stockDeviceId: isStock ? device.id : device.stockDeviceId,
  }
}
