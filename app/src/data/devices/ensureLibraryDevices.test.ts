/*
 * Checks how gear rows get tied to library devices, how such ties move to another device, and how
 * a template becomes a custom device.
 */
import { expect, it } from 'vitest'
import type { GearItem } from '@/types'
import { deviceTemplateService, ensureLibraryDevicesForItems, remapDeviceLibraryItemId } from '.'

const row = (name: string, more = {}): GearItem => ({ id: name, name, quantity: 1, ...more })

it('links rows to library devices and makes one device for each unknown name', () => {
  const linked = row('Known', { deviceLibraryItemId: 'x' })
  // 'Arri ' is trimmed and finds the user's 'own' before 'stock'; 'arri' differs in case, matches
  // neither and gets a new device. The second Slider finds the device made for the first, and a
  // blank name stays unlinked.
  const { items, newCustomDevices } = ensureLibraryDevicesForItems({
    items: [linked, row('Arri '), row('arri'), row('Slider'), row(' Slider'), row(' ')],
    categoryName: 'Rigging',
    customDevices: [{ id: 'own', name: 'Arri' }],
    stockDevices: [{ id: 'stock', name: 'Arri' }],
  })
  const [lower, slider] = newCustomDevices
  expect(newCustomDevices).toMatchObject([
    { name: 'arri' },
    { name: 'Slider', category: 'Rigging', isCustom: true, source: 'rigsheet-auto' },
  ])
  expect(items.map(({ deviceLibraryItemId }) => deviceLibraryItemId)).toEqual([
    'x',
    'own',
    lower?.id,
    slider?.id,
    slider?.id,
    undefined,
  ])
  // toBe compares identity: a row that is already linked comes back as the same object.
  expect(items[0]).toBe(linked)
})

it('remaps both names of the reference, also below a row, and copies nothing else', () => {
  const other = row('Other')
  const rows = [
    row('A', { deviceLibraryItemId: 'old', device_library_item_id: 'old' }),
    row('B', { subItems: [{ device_library_item_id: 'old' }, other] }),
    other,
  ]
  const { items, count } = remapDeviceLibraryItemId(rows, 'old', 'new')
  // Row A counts once although both of its fields change; the other one is the sub-item of B.
  expect(count).toBe(2)
  expect(items[0]).toMatchObject({ deviceLibraryItemId: 'new', device_library_item_id: 'new' })
  expect(items[1]?.subItems).toEqual([{ device_library_item_id: 'new' }, other])
  expect(items[2]).toBe(other)
  expect(remapDeviceLibraryItemId(rows, 'none', 'new')).toEqual({ items: rows, count: 0 })
})

it('starts a device from a template, with what the user gives in place of the presets', () => {
  // The template has 2 slots, so the 4 shows that a given value wins while the mount remains.
  const device = deviceTemplateService.createFromTemplate('accessory-charger', {
    name: 'Quad',
    attributes: [{ id: 'attr-slots', name: 'slots', displayName: 'Slots', type: 'number', value: 4 }],
  })
  expect(device).toMatchObject({
    name: 'Quad',
    category: 'accessories',
    subcategory: 'chargers',
    isCustom: true,
  })
  expect(device?.attributes).toMatchObject([
    { name: 'mount', value: 'V-Mount' },
    { name: 'slots', value: 4 },
  ])
  expect(deviceTemplateService.createFromTemplate('nothing')).toBeNull()
})
