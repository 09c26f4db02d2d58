import { catalogText } from '@/data/devices'
import { isEstimatedValue } from '@/data/insurance'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { LibraryItem } from '@/types'

/** An empty device of a person's own. */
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
export function copyOfDevice(device: LibraryItem, t: Translate): LibraryItem {
  const { _doNotSync, _hasOverride, _overrideUpdatedAt, isStock, notes, ...rest } = device
  return {
    ...rest,
    id: generateId(),
    name: t('library.copyName', '{name} (copy)', { name: device.name }),
    model: device.model ?? '',
    // Own devices have one field for notes.
    details: [device.details, catalogText(t, notes ?? '')].filter(Boolean).join('\n'),
    dateAdded: nowIso(),
    isStock: false,
    isCustom: true,
    source: undefined,
    // What an own device costs counts as known: an estimate would pass for that.
    stockValue: isEstimatedValue(device.id, device.stockValue) ? null : device.stockValue,
    stockDeviceId: isStock ? device.id : device.stockDeviceId,
  }
}
