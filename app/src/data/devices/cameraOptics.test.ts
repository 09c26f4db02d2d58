/*
 * Checks how optics are read from names and loosely typed attributes, on handmade devices and on
 * the whole lens catalogue.
 */
import { expect, it } from 'vitest'
import type { DeviceCatalog } from '@/types'
import { catalogCameras, catalogLenses, extractLensesFromDevices, focalLengthsOf } from './cameraOptics'
import lenses from './catalog/lenses.json'

it('finds the focal lengths of every lens in its name', () => {
  const ends = (name: string) => Object.values(focalLengthsOf(name) ?? {})
  expect(ends('Cooke S4/i 12mm T2')).toEqual([12, 12])
  // The 12 of "12x" is followed by neither "mm" nor a range, so the match starts at 24.
  expect(ends('Angenieux Optimo Ultra 12x 24-290mm S35 T2.8')).toEqual([24, 290])
  expect(ends('Zoom 14,5–45 mm')).toEqual([14.5, 45])
  expect(ends('Probe')).toEqual([])
  const found = catalogLenses(lenses as unknown as DeviceCatalog)
  // Comparing the list itself makes a failure print the lenses whose names gave nothing.
  expect(found.filter(({ focalLengths }) => !focalLengths)).toEqual([])
  expect(found.length).toBeGreaterThan(400)
})

it('keeps lenses whose image circle can be read', () => {
  const lens = (attributes: object) => ({ category: 'lenses', attributes })
  const devices = [
    lens({ imageCircleMm: '43,3' }),
    lens({ requiredImageCircleMm: [46.3, 30] }),
    lens({ imageCircleMm: 0, requiredImageCircleMm: 40 }),
    lens({ imageCircleMm: 'large' }),
    { category: 'cameras', attributes: { requiredImageCircleMm: 34 } },
  ]
  // The 0 drops its lens although 40 stands beside it, because the second attribute is read only
  // when the first is undefined. Of [46.3, 30] the first number counts.
  expect(extractLensesFromDevices(devices).map(({ imageCircleMm }) => imageCircleMm)).toEqual([43.3, 46.3])
  expect(extractLensesFromDevices(null as never)).toEqual([])
})

it('offers cameras with sensor modes, also with modes that have only a name', () => {
  const camera = (sensorModes: unknown) => ({ brand: 'Own', sensorModes })
  const catalog = {
    cameras: {
      One: camera(['Open gate', { name: '4K', widthMm: '23,8', heightMm: 0 }]),
      None: camera([]),
    },
  }
  // The height of 0 becomes undefined, which toEqual treats like a missing key.
  expect(catalogCameras(catalog).map(({ name, sensorModes }) => [name, sensorModes])).toEqual([
    ['One', [{ name: 'Open gate' }, { name: '4K', widthMm: 23.8 }]],
  ])
})
