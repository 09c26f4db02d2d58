/*
 * Runs fittingDevices over a small catalogue and compares the ids it returns for one device at a
 * time.
 */
import { expect, it } from 'vitest'
import type { DeviceCatalog } from '@/types'
import { fittingDevices } from '.'

/**
 * The id doubles as the name, but compatibleCameras goes by the key in the catalogue: 'Cinema',
 * not 'cinema'.
 */
const device = (id: string, fields = {}) => ({ id, name: id, ...fields })
/**
 * The camera has a native Gold Mount and an adapted V-Mount, so both batteries fit, but only the
 * V-Mount plate is an extra to add. 'V-Lock' and 'V-Mount' have to count as one mount, or
 * 'v-battery' would lose its plate and charger.
 */
const catalog = {
  cameras: {
    Cinema: device('cinema', {
      power: {
        input: { type: ['LEMO 8-pin'] },
        batteryPlateSupport: [
          { type: 'Gold Mount', mount: 'native' },
          { type: 'V-Mount', mount: 'adapted' },
        ],
      },
      recordingMedia: [{ type: 'CFexpress Type B' }],
    }),
    Unknown: device('unknown-camera'),
  },
  monitors: { Cine: device('monitor', { power: { input: { type: ['LEMO 2-pin', 'D-Tap'] } } }) },
  batteries: {
    V: device('v-battery', { mount_type: 'V-Lock' }),
    Gold: device('gold-battery', { mount_type: 'Gold-Mount' }),
    B: device('b-battery', { mount_type: 'B-Mount' }),
    Own: device('own-battery'),
  },
  batteryHotswaps: {
    'FX-Lion NANO Dual V-Mount Hot-Swap Plate': device('picky-plate', { mount_type: 'V-Mount' }),
  },
  media: { Card: device('card', { supportedMedia: ['CFexpress Type B'] }) },
  accessories: {
    chargers: { V: device('v-charger', { mount: 'V-Mount' }), Odd: device('odd-charger') },
    batteryPlates: {
      V: device('v-plate', { mount: 'V-Mount' }),
      Gold: device('g-plate', { mount: 'Gold-Mount' }),
    },
    cages: { Cage: device('cage', { compatibleCameras: ['Cinema'] }) },
    cables: {
      power: {
        'D-Tap to LEMO 2-pin': device('cable', { connectors: ['D-Tap', 'LEMO 2-pin'] }),
        'D-Tap to D-Tap': device('extension', { connectors: ['D-Tap', 'D-Tap'] }),
        // A cable that feeds cameras may carry too little for one that runs on 24 V.
        'D-Tap to LEMO 8-pin': device('camera-cable', { connectors: ['D-Tap', 'LEMO 8-pin'] }),
      },
    },
  },
} as unknown as DeviceCatalog

// 'picky-plate' has the same mount as 'v-battery', yet neither expects the other: a hot-swap plate
// must also pass hotswapTakes.
it.each([
  ['cinema', ['v-battery', 'gold-battery', 'v-plate', 'cage', 'card']],
  ['monitor', ['cable']],
  ['v-battery', ['v-plate', 'v-charger']],
  ['v-charger', ['v-battery']],
  // Where nobody knows a mount, none is the same.
  ['unknown-camera', []],
  ['own-battery', []],
  ['odd-charger', []],
  ['picky-plate', []],
])('names what fits "%s", as far as the catalogue tells', (id, fitting) => {
  // Both sides are sorted, so the order of the result is not under test.
  expect(
    fittingDevices(catalog, id)
      .map((row) => row.id)
      .sort(),
  ).toEqual([...fitting].sort())
})
