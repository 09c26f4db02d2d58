import { Library } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { categoryLabel } from '@/data/devices'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'

interface NamedDevice {
  device: LibraryItem
  category: string
}

const matchDevice = fieldMatcher(({ device, category }: NamedDevice) => [
  { key: 'name', value: device.name, weight: FIELD_WEIGHTS['library.name'] },
  { key: 'aliases', value: device.aliases?.join(', '), weight: FIELD_WEIGHTS['library.aliases'] },
  { key: 'brand', value: device.brand, weight: 1.5 },
  { key: 'category', value: category, weight: FIELD_WEIGHTS['library.category'] },
])

export const searchKinds = [
  searchKind<LibraryItem, NamedDevice>({
    id: 'library',
    title: (t) => t('navigation.pages.deviceLibrary', 'Device Library'),
    icon: Library,
    order: 90,
    page: '/device-library/:deviceId?',
    records: ({ devices }) => devices,
    entriesOf: (device, { t }) => [
      { device, category: device.category ? categoryLabel(t, device.category) : '' },
    ],
    match: matchDevice,
    toResult: ({ device: { id, name, brand }, category }) => ({
      id,
      name,
      to: `/device-library/${encodeURIComponent(id)}`,
      place: [brand && !name.startsWith(brand) && brand, category].filter(Boolean).join(', '),
      category,
      manufacturer: brand,
    }),
  }),
]
