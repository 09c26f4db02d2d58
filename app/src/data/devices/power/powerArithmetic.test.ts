import { expect, it } from 'vitest'
import { batteriesNeededByPackage, codecLoadFactor, packagePower } from './powerArithmetic'

it.each([
  [undefined, 1],
  ['ProRes RAW', 1],
  ['Apple ProRes 4444', 1.1],
  ['DNxHR', 1.2],
  ['XAVC S-I Intra', 1.3],
  ['H.265 All-I', 1.3],
  ['XAVC HS', 1.7],
  ['XAVC L', 1.5],
  ['Uncompressed', 1],
])('knows the load of the codec %s', (codec, factor) => {
  expect(codecLoadFactor(codec)).toBe(factor)
})

it('adds up what a package draws and counts its batteries for ten hours', () => {
  const catalog = {
    cameras: { Body: { powerDrawWatts: 50 } },
    fiz: {
      motors: { Motor: { powerDrawWatts: 5 } },
      controllers: { Receiver: {} },
      handUnits: { Wheel: { powerSource: 'Internal battery' } },
    },
    batteries: { Brick: { capacity: 130 } },
  }
  const cameraPackage = {
    id: 'a',
    camera: 'Body',
    codec: 'ProRes 422',
    battery: 'Brick',
    fizMotors: ['Motor', 'Motor'],
    fizControllers: ['Receiver', 'Wheel'],
  }
  const { devices, totalWatts } = packagePower(cameraPackage, catalog)
  expect(totalWatts).toBeCloseTo(65)
  expect(devices.filter(({ watts }) => watts === undefined)).toEqual([{ name: 'Receiver' }])
  const needs = batteriesNeededByPackage(
    [cameraPackage, { ...cameraPackage, id: 'b', battery: 'None' }],
    catalog,
  )
  expect([...needs]).toEqual([['a', 5]])
})
