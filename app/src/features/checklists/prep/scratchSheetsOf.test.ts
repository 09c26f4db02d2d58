import { expect, test } from 'vitest'
import type { GearItem, LibraryItem } from '@/types'
import { scratchSheetsOf } from './scratchSheetsOf'

const typed: LibraryItem = { id: 'typed', name: 'Velden S 35', category: 'accessories_misc' }
const filter: LibraryItem = { id: 'nd', name: 'ND 0.6', category: 'filterOptions' }
const devices = new Map([typed, filter].map((device) => [device.id, device]))
const row = (fields: Partial<GearItem>): GearItem =>
  ({ id: 'row', name: 'Velden S 35', quantity: 1, ...fields }) as GearItem

test.each([
  [
    'an own lens whose row has become a device',
    row({ deviceLibraryItemId: 'typed', _ownedGearId: 'own' }),
    'lens',
  ],
  ['the same device of somebody else', row({ deviceLibraryItemId: 'typed' }), undefined],
  ['a filter of the catalogue', row({ deviceLibraryItemId: 'nd' }), 'monitor'],
])('%s has the sheet of its category', (_, item, diagram) => {
  const own = { id: 'own', label: 'Velden S 35', category_override: 'lenses' }
  const [sheet] = scratchSheetsOf([{ id: 'c', name: 'Camera', items: [item] }], [own], devices)
  expect(sheet?.diagram).toBe(diagram)
})
