/*
 * Makes fixed assets findable in the search, by name and notes, and links each hit to its place in
 * the asset list.
 */
import { Boxes } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type FixedAsset, fixedAssets } from '@/data/records/fixedAssets'
import { formatDate } from '@/shared/utils/dates'

/**
 * A match in the name weighs 2.5 times as much as one in the notes.
 */
const matchAsset = fieldMatcher((asset: FixedAsset) => [
  { key: 'name', value: asset.name, weight: 2 },
  { key: 'notes', value: asset.notes, weight: 0.8 },
])

export const searchKinds = [
  searchKind<FixedAsset>({
    id: 'fixedAsset',
    title: (t) => t('navigation.pages.assets', 'Fixed assets'),
    icon: Boxes,
    order: 79,
    page: '/accounting/assets',
    records: fixedAssets,
    // Own gear has a place of its own.
    entriesOf: (asset) => (asset.deleted || asset.source === 'gear' ? [] : [asset]),
    match: matchAsset,
    // The id is encoded because it stands in a query: a bare & in it would end the parameter
    // early.
    toResult: ({ id, name = '', acquisitionDate }) => ({
      id,
      name,
      to: `/accounting/assets?focus=asset:${encodeURIComponent(id)}`,
      place: formatDate(acquisitionDate),
      date: acquisitionDate,
    }),
  }),
]
