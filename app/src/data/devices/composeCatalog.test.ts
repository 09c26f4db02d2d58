/*
 * Checks how the catalogue is put together in layers: stock devices, then the user's changes to
 * them, then the user's own devices. The first test sends one camera through all layers in this
 * order, since a copy of a stock device builds on the changed row. The others cover the two shapes
 * of a row and names that collide with inherited properties.
 */
import { expect, it } from 'vitest'
import type { DeviceCatalog, LibraryItem } from '@/types'
import {
  buildStockOverride,
  deviceTable,
  deviceValue,
  findCatalogDeviceId,
  findDevice,
  toLibraryItems,
  withCustomDevices,
  withStockOverrides,
} from '.'

const attribute = (name: string, value: unknown) => ({
  id: `attr-${name}`,
  name,
  displayName: name,
  type: 'number' as const,
  value,
})

/**
 * `factoryId` is a plain text inside a table and `media` a list of texts; neither may be taken for
 * a device.
 */
const catalog = {
  cameras: {
    factoryId: 'table',
    'Cam One': {
      id: 'cam-1',
      name: 'Cam One',
      brand: 'Maker',
      powerDrawWatts: 50,
      weight_g: 2000,
      power: { input: { type: ['LEMO 2-pin'] } },
    },
    // As the backend sends it.
    'Cam Two': { id: 'cam-2', name: 'Cam Two', attributes: { powerDrawWatts: 70, kNumber: 'K1' } },
  },
  fiz: { motors: { 'Motor A': { id: 'motor-a', name: 'Motor A', powerDrawWatts: 5 } } },
  gearList: { media: ['Card'] },
} satisfies DeviceCatalog

it('lays changes to stock devices over the catalogue, then custom devices', () => {
  const [camera] = toLibraryItems(catalog)
  const edited = {
    ...camera,
    stockValue: 900,
    attributes: [attribute('powerDrawWatts', 60), attribute('weight_g', '')],
  } as LibraryItem
  // Only differences are kept. The emptied weight is stored as an empty text, because leaving it
  // out would let the stock value show through again.
  const override = buildStockOverride(catalog.cameras['Cam One'], edited)
  expect(override?.fields).toEqual({ stockValue: 900, attributes: { powerDrawWatts: 60, weight_g: '' } })
  expect(buildStockOverride(catalog.cameras['Cam One'], camera)).toBeNull()

  const stock = withStockOverrides(catalog, override ? [override] : [])
  const changed = findDevice(stock, 'cameras', 'Cam One')
  expect(
    ['powerDrawWatts', 'weight_g', 'stockValue', 'brand'].map((key) => deviceValue(changed, key)),
  ).toEqual([60, undefined, 900, 'Maker'])
  expect(toLibraryItems(stock)[0]).toMatchObject({ id: 'cam-1', _hasOverride: true, stockValue: 900 })
  // What nobody changed stays the same object, so that its row does not render again.
  expect(toLibraryItems(stock)[1]).toBe(toLibraryItems(catalog)[1])

  // The rows differ in how they find their table: `Cam Three` by its older `_category`, `Own
  // Cable` by "cables_power", which leads to accessories, cables, power. `Motor B` names no
  // subcategory and is left out.
  const merged = withCustomDevices(stock, [
    {
      id: 'mine',
      name: 'My Cam',
      brand: '',
      category: 'cameras',
      stockDeviceId: 'cam-1',
      attributes: [attribute('powerDrawWatts', 65)],
    },
    { id: 'other', name: 'Cam Two', category: 'cameras', attributes: [attribute('weight_g', 1)] },
    { id: 'old', name: 'Cam Three', category: 'B-Cams', _category: 'cameras' },
    { id: 'm1', name: 'Motor B', category: 'fiz' },
    { id: 'm2', name: 'Motor C', category: 'fiz', subcategory: 'motors' },
    { id: 'c1', name: 'Own Cable', category: 'accessories', subcategory: 'cables_power' },
  ])
  // The copy's own 65 wins over the changed 60, its empty brand gives way to the stock brand, and
  // the power data comes along untouched.
  const copy = findDevice(merged, 'cameras', 'My Cam')
  expect([deviceValue(copy, 'powerDrawWatts'), deviceValue(copy, 'brand'), copy?.power]).toEqual([
    65,
    'Maker',
    catalog.cameras['Cam One'].power,
  ])
  // A device of the same name without a stock id replaces the stock row entirely instead of being
  // laid over it.
  expect(deviceValue(findDevice(merged, 'cameras', 'Cam Two'), 'powerDrawWatts')).toBeUndefined()
  expect(findDevice(merged, 'cameras', 'Cam Three')?.id).toBe('old')
  expect(Object.keys(deviceTable(merged, 'fiz.motors'))).toEqual(['Motor A', 'Motor C'])
  expect(findCatalogDeviceId(merged, 'Own Cable')).toBe('c1')
  // The original catalogue must not gain the new devices: tables are copied before they are
  // written to.
  expect(Object.keys(deviceTable(catalog, 'cameras'))).toEqual(['Cam One', 'Cam Two'])
})

it('reads backend rows and static rows alike, and takes no list for a device', () => {
  expect(toLibraryItems(catalog).map(({ id, subcategory }) => [id, subcategory])).toEqual([
    ['cam-1', undefined],
    ['cam-2', undefined],
    ['motor-a', 'motors'],
  ])
  expect(deviceValue(catalog.cameras['Cam Two'], 'kNumber')).toBe('K1')
  expect(findCatalogDeviceId(catalog, 'Motor A')).toBe('motor-a')
})

it('never answers with what every object inherits', () => {
  const hostile = JSON.parse(
    '[{"id":"x","name":"__proto__","category":"cameras"},{"id":"y","name":"Cam","category":"accessories","subcategory":"__proto__"}]',
  ) as LibraryItem[]
  const merged = withCustomDevices(catalog, hostile)
  // Both rows are refused, one for its name and one for its table path, so with nothing put in the
  // same object comes back.
  expect(merged).toBe(catalog)
  for (const name of ['constructor', 'toString', '__proto__', 'factoryId']) {
    expect(findDevice(merged, 'cameras', name)).toBeUndefined()
    expect(findCatalogDeviceId(merged, name)).toBeNull()
    expect(deviceValue(catalog.cameras['Cam One'], name)).toBeUndefined()
  }
})
