/*
 * Checks how a lens name becomes a catalogue entry, a stored lens and a camera assignment. The
 * catalogue part reads series and focal length out of the names, and the assignment part feeds the
 * result of one `withLenses` call into the next.
 */
import { expect, it } from 'vitest'
import type { DeviceCatalog, LensRequirements } from '@/types'
import { catalogLenses, findMeantLens, newLens, withLensCamera, withLenses } from './lensChoices'

/**
 * The zoom has no `mountOptions`, so its mount ends up as empty text.
 */
const catalog = {
  lenses: {
    'ARRI Signature Prime 35mm T1.8': { brand: 'ARRI', tStop: 1.8, mountOptions: [{ type: 'LPL' }] },
    'ARRI Signature Zoom 24-75mm T2.8': { brand: 'ARRI', tStop: 2.8 },
  },
} as unknown as DeviceCatalog

it('keeps with a lens what papers and shot lists say about it', () => {
  expect(catalogLenses(catalog).map(({ series, focalLength }) => [series, focalLength])).toEqual([
    ['Signature Prime', '35 mm'],
    ['Signature Zoom', '24-75 mm'],
  ])
  // The generated id differs on each call, so it is taken out before the exact comparison.
  const { id: _, ...prime } = newLens(catalog, 'ARRI Signature Prime 35mm T1.8')
  expect(prime).toEqual({
    name: 'ARRI Signature Prime 35mm T1.8',
    cameraPackageIds: [],
    focalLength: '35 mm',
    focalLengthMm: 35,
    tStop: 'T1.8',
    mount: 'LPL',
  })
  // A name the catalogue lacks still yields its focal length, read from the text before "mm".
  expect(newLens(catalog, 'Own lens 58mm')).toMatchObject({ focalLength: '58 mm', cameraPackageIds: [] })
})

it.each([
  ['signature 35mm', 'ARRI Signature Prime 35mm T1.8'],
  ['signature', undefined],
  ['Own lens 35mm', undefined],
])('takes "%s" for %s', (text, name) => expect(findMeantLens(catalog, text)?.name).toBe(name))

// 'hidden' is dropped because cameras stored while `assignToPackages` is false do not count;
// otherwise switching the flag on for 'b' would bring it back for 'a'.
it('assigns lenses to cameras as soon as one of them has a camera', () => {
  const shared: LensRequirements = {
    assignToPackages: false,
    selectedLenses: [{ name: 'a', cameraPackageIds: ['hidden'] }, { name: 'b' }],
  }
  const assigned = withLenses(shared, ([a = {}, b = {}]) => [a, withLensCamera(b, 'cam', true)])
  expect(assigned).toEqual({
    assignToPackages: true,
    assignDatePeriods: false,
    selectedLenses: [
      { name: 'a', cameraPackageIds: [] },
      { name: 'b', cameraPackageIds: ['cam'] },
    ],
  })
  // Once the last camera is gone, the flag falls back to false by itself.
  const freed = withLenses(assigned, (lenses) => lenses.map((lens) => withLensCamera(lens, 'cam', false)))
  expect(freed.assignToPackages).toBe(false)
})
