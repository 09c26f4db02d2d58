/*
 * Checks how a device's name becomes a port, a camera socket or a yes to external power, using one
 * small catalogue that the lookups share. Power sockets and option lists get their device or table
 * directly instead. The tests only read the catalogue, so changing one connector in it can alter
 * the outcome of several cases.
 */
import { expect, it } from 'vitest'
import {
  buildCatalogOptions,
  fizDeviceNeedsExternalPower,
  getPowerInputPort,
  inferFizPortLabel,
  pickCameraFizConnector,
  resolveCatalogDevice,
} from '.'

const catalog = {
  cameras: {
    'Arri One': { fizConnectors: [{ type: 'LBUS (LEMO 4-pin)' }, { type: 'EXT LEMO 7-pin' }] },
    'Other One': { fizConnectors: [{ type: 'Serial' }, { type: 'CAM 7-pin' }] },
    'Bare One': {},
  },
  fiz: {
    controllers: { 'UMC-4': { fizConnectors: [{ type: 'CAM 7-pin' }] } },
    handUnits: { Wheel: { powerSource: 'Internal battery' } },
    motors: {
      'cforce mini': { fizConnectors: [{ type: 'LBUS (LEMO 4-pin)' }] },
      'Motor C': { fizConnectors: [{ type: 'Cam' }], powerSource: 'Internal battery or external' },
      'Motor 7': { fizConnectors: [{ type: 'LEMO 7-pin' }] },
    },
  },
}

it('finds devices in tables and in the groups of lens control', () => {
  expect(resolveCatalogDevice(catalog, 'fiz.motors', 'Motor C')).toBe(catalog.fiz.motors['Motor C'])
  expect(resolveCatalogDevice(catalog, 'cameras', 'Bare One')).toBe(catalog.cameras['Bare One'])
  // Every object inherits `toString`, so a plain property read would return a function here; only
  // a table's own keys count as devices.
  expect(resolveCatalogDevice(catalog, 'cameras', 'toString')).toBeUndefined()
  expect(resolveCatalogDevice(catalog, 'cameras', '')).toBeUndefined()
})

// The name can outrank the connectors: "UMC-4" lists "CAM 7-pin" but gives "3-Pin R/S", and
// "cforce mini RF" needs no entry at all.
it.each([
  ['cforce mini RF', 'Cam'],
  ['UMC-4', '3-Pin R/S'],
  ['Motor C', 'Cam'],
  ['Motor 7', 'LEMO 7-pin'],
  ['cforce mini', 'LBUS'],
  ['Something else', 'FIZ Port'],
])('connects %s by %s', (name, port) => {
  expect(inferFizPortLabel(name, catalog)).toBe(port)
})

// "Motor C" wants "cam", which "CAM 7-pin" becomes without its pin count; "cforce mini" wants
// "lbus", which "Other One" lacks, so its first connector is taken.
it.each([
  ['Bare One', 'Motor C', undefined, 'LBUS'],
  ['Arri One', undefined, undefined, 'LBUS (LEMO 4-pin)'],
  ['Arri One', 'Motor C', 'Foreign controller', 'EXT LEMO 7-pin'],
  ['Arri One', 'cforce mini', 'Arri controller', 'LBUS (LEMO 4-pin)'],
  ['Other One', 'Motor C', undefined, 'CAM 7-pin'],
  ['Other One', 'cforce mini', undefined, 'Serial'],
])('plugs %s to %s (%s) at %s', (camera, device, other, port) => {
  expect(pickCameraFizConnector(camera, device, other, catalog)).toBe(port)
})

it.each([
  [{ powerInput: 'D-Tap / USB-C' }, 'D-Tap'],
  [{ power: { input: ['', { type: ['LEMO 2-pin', 'D-Tap'] }] } }, 'LEMO 2-pin'],
  [{ power: { input: { portType: 'XLR 4-pin' } } }, 'XLR 4-pin'],
  [{ power: {} }, ''],
  [undefined, ''],
])('reads the power socket of %j', (device, port) => {
  expect(getPowerInputPort(device)).toBe(port)
})

it('powers lens control from outside unless it only has a battery of its own', () => {
  // "Motor 7" names no power source and so counts as powered from outside, while "Unknown" is in
  // no group and does not.
  const names = ['Wheel', 'Motor C', 'Motor 7', 'Unknown']
  expect(names.map((name) => fizDeviceNeedsExternalPower(name, catalog))).toEqual([false, true, true, false])
})

it('offers favourites first and leaves out what is no device', () => {
  const table = {
    Zoom: { name: 'Zoom 2', id: 'z' },
    Arm: {},
    Gear: { name: '0.8 Motor Gear' },
    None: { name: 'None' },
    factoryId: {},
    note: 'text',
  }
  expect(buildCatalogOptions(table, ['z'])).toEqual([
    { value: 'Zoom', label: '★ Zoom 2', isFavorite: true },
    { value: 'Arm', label: 'Arm', isFavorite: false },
  ])
})
