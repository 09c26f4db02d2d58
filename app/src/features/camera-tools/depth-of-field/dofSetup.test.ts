/*
 * Tests the rules that keep a setup usable: reading stored values, taking over a camera's sensor,
 * and fitting focal length and stop to a lens. The lenses are made up here, so the results don't
 * depend on the catalogue.
 */
import { expect, it } from 'vitest'
import type { CatalogLens } from '@/data/devices'
import { dofTool, readDofSetup, withCamera } from './dofSetup'
import { limitsOf, withFocalLength, withLens } from './lensLimits'

it('keeps the usual value for what a link got wrong', () => {
  const read = dofTool.read({
    focalLength: 'abc',
    aperture: 0,
    focusDistance: -3,
    sensorWidthMm: 1e9,
    camera: ['x'],
    lens: 'Gone 40mm',
    subjectDistance: 4,
    compared: { focalLength: 85, aperture: null },
  })
  // Each figure is judged alone, also within `compared`: 85 stays and the missing stop becomes
  // 2.8. The unknown lens name stays because reading doesn't look it up.
  expect(read).toEqual({
    ...dofTool.defaults,
    lens: 'Gone 40mm',
    subjectDistance: 4,
    compared: { lens: '', focalLength: 85, aperture: 2.8 },
  })
})

it('takes the sensor of a new camera, where it says one', () => {
  // A distance of 0 counts as no scene yet and becomes 3, while the 7 is kept.
  const setup = { ...readDofSetup({}), subjectDistance: 0, backgroundDistance: 7 }
  const camera = { selectedCameraId: 'a', camera: 'A' }
  expect(withCamera(setup, camera, { name: 'Open gate', widthMm: 28, heightMm: 19 })).toEqual({
    ...camera,
    sensorMode: 'Open gate',
    sensorWidthMm: 28,
    sensorHeightMm: 19,
    subjectDistance: 3,
    backgroundDistance: 7,
  })
  // Without a mode the change holds no sizes or distances at all.
  expect(withCamera(setup, camera, undefined)).toEqual({ ...camera, sensorMode: '' })
})

const lens = (name: string, short: number, rest: Partial<CatalogLens> = {}): CatalogLens => ({
  id: name,
  category: 'lenses',
  name,
  brand: 'Own',
  focalLengths: { short, long: short },
  ...rest,
})
/**
 * The 85 mm stands before the 35 mm so that the expected [35, 85] also proves the sorting, and
 * that the zoom is left out.
 */
const lenses = [
  lens('Own Prime 85mm T2', 85, { tStop: 2 }),
  lens('Own Prime 35mm T1.4', 35, { tStop: 1.4, minFocusMeters: 0.35 }),
  lens('Own Zoom 24-70mm T2.8', 24, { tStop: 2.8, focalLengths: { short: 24, long: 70 } }),
]

it('keeps to what a lens can do, and turns from lens to lens of its series', () => {
  const setup = { lens: '', focalLength: 100, aperture: 1.4 }
  const [, prime, zoom] = lenses
  expect(withLens(setup, 'Own Zoom 24-70mm T2.8', zoom)).toMatchObject({ focalLength: 70, aperture: 2.8 })
  // Gives 35 mm at T1.4; the step to the 85 mm lens then has to raise the stop to its T2.
  const at35 = withLens(setup, 'Own Prime 35mm T1.4', prime)
  expect(withFocalLength(at35, 85, lenses)).toEqual({
    lens: 'Own Prime 85mm T2',
    focalLength: 85,
    aperture: 2,
  })
  // There is none of 50 mm: it is typed.
  expect(withFocalLength(at35, 50, lenses)).toEqual({ lens: '', focalLength: 50, aperture: 1.4 })
  // 350 mm from the sensor, of which the lens stands 39.4 mm before it.
  expect(limitsOf(prime, lenses)).toMatchObject({
    focalLengths: [35, 85],
    wideOpen: 1.4,
    closestFocus: 0.311,
  })
})
