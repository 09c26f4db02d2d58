/*
 * Looks an item up by its serial number in lower case and by its asset tag with spaces around it.
 */
import { expect, test } from 'vitest'
import { findScannedGear } from './scannedGear'

test.each(['v-50', ' KV-0042 '])('finds an item by what is typed from its label: %s', (text) => {
  const lens = { id: 'lens', label: 'Velden 50', serial_numbers: ['V-50'], asset_tag: 'KV-0042' }
  expect(findScannedGear(text, [{ id: 'other', label: 'Velden 35' }, lens], [])).toEqual({
    kind: 'item',
    item: lens,
  })
})
